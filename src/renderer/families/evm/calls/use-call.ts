import { useEffect, useState } from 'react'
import type { CallReview } from '#coins/evm/transaction/describe-call.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'

/** What a call of a contract does, as far as the wallet can read it; nothing for a plain payment. */
export function useCall(
  account: Account,
  recipient: string,
  data: Uint8Array | string | undefined,
): CallReview | undefined {
  const [found, setFound] = useState<{ review: CallReview; recipient: string; data: typeof data }>()
  useEffect(() => {
    if (!data?.length) return
    let isLatest = true
    import('#coins/evm/transaction/describe-call.ts')
      .then(async ({ describeCall }) => {
        // A device may show no more than a hash: what can be read at once waits for no service.
        for (const patience of [0, 60_000]) {
          const review = await describeCall(account, { recipient, data }, patience)
          if (isLatest) setFound({ review, recipient, data })
        }
      })
      .catch(error => log('evm', 'a call cannot be described', { error }))
    return () => {
      isLatest = false
    }
  }, [account, recipient, data])
  if (!data?.length) return undefined
  // What was said of another call says nothing of this one.
  const isFound = found?.data === data && found.recipient === recipient
  return isFound ? found.review : { kind: 'other' }
}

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
  const [found, setFound] = useState<CallReview>()
  useEffect(() => {
    if (!data?.length) return
    let isLatest = true
    import('#coins/evm/transaction/describe-call.ts')
      .then(({ describeCall }) => describeCall(account, { recipient, data }))
      .then(review => isLatest && setFound(review))
      .catch(error => log('evm', 'a call cannot be described', { error }))
    return () => {
      isLatest = false
    }
  }, [account, recipient, data])
  return data?.length ? (found ?? { kind: 'other' }) : undefined
}

import { useEffect, useState } from 'react'
import { map, retry, switchMap, tap, timer } from 'rxjs'
import { isAddressSanctioned } from '#core/bridges/sanctions.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'

/** Milliseconds without a change before anybody is asked. */
export const TYPING_PAUSE = 300
const RETRY_PAUSE = 5000

export type AddressVerdict = 'valid' | 'invalid' | 'sanctioned'
type Answer = { address: string; verdict?: AddressVerdict; error?: Error }

/** Whether the network has such an address; nothing while that is not known yet. */
export function useAddressCheck(
  bridge: AccountBridge,
  currency: CryptoCurrency,
  address: string,
): Omit<Answer, 'address'> | undefined {
  const [answer, setAnswer] = useState<Answer>()
  useEffect(() => {
    if (!address) return
    const checking = timer(TYPING_PAUSE)
      .pipe(
        switchMap(() => checkAddress(bridge, currency, address)),
        map(verdict => ({ address, verdict })),
        tap({ error: thrown => setAnswer({ address, error: toError(thrown) }) }),
        retry({ delay: RETRY_PAUSE }),
      )
      .subscribe(setAnswer)
    return () => checking.unsubscribe()
  }, [bridge, currency, address])
  return answer?.address === address ? answer : undefined
}

async function checkAddress(
  bridge: AccountBridge,
  currency: CryptoCurrency,
  address: string,
): Promise<AddressVerdict> {
  if (!(await bridge.validateAddress(address, { currencyId: currency.id }))) return 'invalid'
  return (await isAddressSanctioned(currency, address)) ? 'sanctioned' : 'valid'
}

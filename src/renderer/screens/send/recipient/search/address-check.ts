import { useEffect, useState } from 'react'
import { map, switchMap, timer } from 'rxjs'
import { askUntilAnswered } from '#core/async/ask-until-answered.ts'
import { isAddressSanctioned } from '#core/bridges/sanctions.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'

/** Milliseconds without a change before anybody is asked. */
export const TYPING_PAUSE = 300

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
    const ask = () => {
      tryPausedServices()
      return checkAddress(bridge, currency, address)
    }
    const fail = (thrown: unknown) => setAnswer({ address, error: toError(thrown) })
    const checking = timer(TYPING_PAUSE)
      .pipe(
        switchMap(() => askUntilAnswered(ask, fail)),
        map(verdict => ({ address, verdict })),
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

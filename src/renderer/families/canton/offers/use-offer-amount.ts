import type { CantonOffer } from '#coins/canton/account.ts'
import type { CantonConfig } from '#coins/canton/config.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'
import { useDisplayLocale } from '#design/host/host.ts'

/** Assets that the wallet has no account for have only the name that their issuer gave them. */
export function useOfferAmount({ currency }: Account, discreet = false) {
  const locale = useDisplayLocale()
  const native = getCurrencyConfigForIdSafe<CantonConfig>(currency.id)?.nativeInstrumentId
  return ({ amount, instrument_id: id }: CantonOffer): string => {
    const [unit] = currency.units
    const named = id === native ? unit : { ...unit, code: id }
    return formatCurrencyUnit(named, new BigNumber(amount), { showCode: true, locale, discreet })
  }
}

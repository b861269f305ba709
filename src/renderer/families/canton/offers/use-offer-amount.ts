import type { CantonOffer } from '#coins/canton/account.ts'
import { type CantonConfig, isNativeInstrument } from '#coins/canton/config.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { useDisplayLocale } from '#design/host/host.ts'

/** Whether it offers the network's coin. Everybody can give a token the same name. */
export function isCoinOffer({ currency }: Account, offer: CantonOffer): boolean {
  const config = getCurrencyConfigForIdSafe<CantonConfig>(currency.id)
  return !!config && isNativeInstrument(config, offer.instrument_id, offer.instrument_admin)
}

/** Tokens have only the name that their issuer gave them. */
export function useOfferAmount(account: Account, discreet = false) {
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  return (offer: CantonOffer): string => {
    const [unit] = account.currency.units
    const write = (code = unit.code) =>
      formatCurrencyUnit({ ...unit, code }, new BigNumber(offer.amount), {
        showCode: true,
        locale,
        discreet,
      })
    return isCoinOffer(account, offer)
      ? write()
      : t('families.canton.pendingTransactions.token', { amount: write(offer.instrument_id) })
  }
}

import { BigNumber } from '#core/amounts/big-number.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Gift } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { cardApi } from '#packages/shared/card-api/card-api.slice.ts'
import { useCardFormatters } from '#renderer/screens/card/use-card-formatters.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** What came back from payments. Nothing while that is not known. */
export function CardRewardTile() {
  const { t } = useTranslation()
  const { data, isError } = cardApi.useGetCardCashbackQuery()
  const to = useAppSelector(counterValueCurrencySelector)
  const toMoney = useCalculateCountervalueCallback({ to })
  const write = useAmountWriter()
  const { amount: writeAmount } = useCardFormatters()
  if (!data?.currency || isError) return null

  const { amount, currency, ratePercent, talisoId } = data
  const coin = talisoId ? findCryptoCurrencyById(talisoId) : undefined
  const value = coin && toMoney(coin, new BigNumber(amount).shiftedBy(coin.units[0].magnitude))
  return (
    <div
      data-testid="card-details-reward"
      className="flex items-center gap-12 rounded-md bg-surface p-12"
    >
      <Spot icon={Gift} />
      <div className="min-w-0">
        <div className="truncate body-2-semi-bold">
          {value ? write(to.units[0], value) : writeAmount(amount, currency, 'crypto')}
        </div>
        <div className="truncate body-3 text-muted">
          {t('payTab.card.reward.title', { ratePercent, ticker: currency.toUpperCase() })}
        </div>
      </div>
    </div>
  )
}

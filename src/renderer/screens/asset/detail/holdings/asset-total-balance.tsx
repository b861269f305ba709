import { BigNumber } from '#core/amounts/big-number.ts'
import { type AmountFragment, formatCurrencyUnitFragment } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import {
  counterValueCurrencySelector,
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { formatFiatFullPrecision, fullPrecision } from './fiat-text.ts'

/** What the user holds of the asset, in money and in coins. Without a price the coins stand alone. */
export function AssetTotalBalance({ item }: { item: DistributionItem }) {
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)
  const discreet = useAppSelector(discreetModeSelector)
  const money = useAppSelector(counterValueCurrencySelector).units[0]
  const label = t('assetDetails.totalBalance')
  const format = { locale, discreet, showCode: true }
  const coins = (
    <AmountParts
      parts={formatCurrencyUnitFragment(item.currency.units[0], new BigNumber(item.amount), {
        ...format,
        disableRounding: true,
      })}
    />
  )
  const hasPrice = item.countervalue !== undefined || item.amount === 0
  const value = new BigNumber(item.countervalue ?? 0)
  return (
    <div className="flex flex-col gap-4">
      <h2 className="body-2 text-muted">{label}</h2>
      {hasPrice ? (
        <div className="flex flex-wrap items-baseline gap-8 tabular-nums">
          <span
            role="img"
            aria-label={discreet ? label : formatFiatFullPrecision(money, value, locale)}
            className={large}
          >
            <AmountParts
              parts={formatCurrencyUnitFragment(money, value, { ...format, ...fullPrecision })}
            />
          </span>
          <span aria-hidden="true" className="body-2 text-muted">
            /
          </span>
          <span className="body-2 text-muted">{coins}</span>
        </div>
      ) : (
        <span className={large}>{coins}</span>
      )}
    </div>
  )
}

const large = 'heading-2-semi-bold text-base tabular-nums wrap-anywhere'

function AmountParts({ parts }: { parts: AmountFragment }) {
  const { integerPart, decimalSeparator, decimalPart, currencyText, currencyPosition } = parts
  return (
    <>
      {currencyPosition === 'start' && currencyText}
      {integerPart}
      {decimalPart && <span className="text-muted">{decimalSeparator + decimalPart}</span>}
      {currencyPosition === 'end' && currencyText && `\u00a0${currencyText}`}
    </>
  )
}

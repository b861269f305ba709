import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { type AmountFragment, formatCurrencyUnitFragment } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import {
  counterValueCurrencySelector,
  discreetModeSelector,
  localeSelector,
} from '../../../../shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '../../../../shell/store/use-store.ts'
import { formatFiatFullPrecision, fullPrecision } from './fiat-text.ts'

/** What the user holds of the asset, in money and in coins. */
export function AssetTotalBalance({ item }: { item: DistributionItem }) {
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)
  const discreet = useAppSelector(discreetModeSelector)
  const money = useAppSelector(counterValueCurrencySelector).units[0] as Unit
  const value = new BigNumber(item.countervalue ?? 0)
  const label = t('assetDetails.totalBalance')
  const format = { locale, discreet, showCode: true }
  return (
    <div className="flex flex-col gap-4">
      <h2 className="body-2 text-muted">{label}</h2>
      <div className="flex flex-wrap items-baseline gap-8 tabular-nums">
        <span
          role="img"
          aria-label={discreet ? label : formatFiatFullPrecision(money, value, locale)}
          className="heading-2-semi-bold text-base"
        >
          <AmountParts
            parts={formatCurrencyUnitFragment(money, value, { ...format, ...fullPrecision })}
          />
        </span>
        <span aria-hidden="true" className="body-2 text-muted">
          /
        </span>
        <span className="body-2 text-muted">
          <AmountParts
            parts={formatCurrencyUnitFragment(
              item.currency.units[0] as Unit,
              new BigNumber(item.amount),
              format,
            )}
          />
        </span>
      </div>
    </div>
  )
}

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

import { BigNumber } from '#core/amounts/big-number.ts'
import type { CountervaluesState } from '#core/countervalues/rates.ts'
import type { Currency, Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { getSmallValueThreshold } from '#renderer/screens/history/rows/small-value.ts'

const dollar: Unit = { name: 'US dollar', code: 'US$', magnitude: 2, prefixCode: true }

type Threshold = {
  countervaluesState: CountervaluesState | undefined
  counterValueCurrency: Currency
  locale: string
  thresholdUsd: number
}

/** Below which a payment counts as small, also in the user's own currency: "US$0.50 (0.46 €)". */
export function formatSmallValueThreshold(threshold: Threshold): string {
  const { countervaluesState, counterValueCurrency, locale, thresholdUsd } = threshold
  const cents = new BigNumber(Number.isFinite(thresholdUsd) ? Math.floor(thresholdUsd * 100) : 0)
  const dollars = formatCurrencyUnit(dollar, cents, { locale, showCode: true, showAllDigits: true })
  if (!countervaluesState || counterValueCurrency.ticker === 'USD') return dollars

  const converted = getSmallValueThreshold({
    countervaluesState,
    userCounterValueCurrency: counterValueCurrency,
    thresholdUsd,
  })
  return converted === undefined
    ? dollars
    : `${dollars} (${writeFine(counterValueCurrency.units[0] as Unit, converted, locale)})`
}

/** With decimals below the unit's own: a cent of one currency is less than a cent of many others. */
function writeFine({ code, magnitude, prefixCode }: Unit, value: number, locale: string): string {
  const figure = new Intl.NumberFormat(locale, {
    maximumFractionDigits: Math.min(Math.max(magnitude + 2, 4), 8),
    useGrouping: false,
  }).format(value / 10 ** magnitude)
  return prefixCode ? code + figure : `${figure}\u00a0${code}`
}

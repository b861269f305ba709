import type { Unit } from '#core/currencies/currency.ts'

type MarketNumber = {
  value?: number | null
  unit?: Unit
  locale: string
  /** "1.5M" in place of "1,500,000". */
  shorten?: boolean
  ticker?: string
}

const MOST_DECIMALS = 8
const SMALLEST = 10 ** -MOST_DECIMALS

/** Prices and market figures: whole units, not the smallest one. */
export function formatMarketNumber(number: MarketNumber): string {
  const { value, unit, locale, shorten, ticker } = number
  if (!value) return '-'
  // Nothing would be left of it.
  if (!shorten && value > 0 && value < SMALLEST / 2)
    return `<${formatMarketNumber({ ...number, value: SMALLEST })}`
  const figure = new Intl.NumberFormat(
    locale,
    shorten
      ? { notation: 'compact', maximumFractionDigits: 3, numberingSystem: 'latn' }
      : {
          numberingSystem: 'latn',
          maximumFractionDigits: MOST_DECIMALS,
          minimumFractionDigits: Math.min(unit?.magnitude ?? 0, MOST_DECIMALS),
        },
  ).format(value)
  return [unit ? addCode(figure, unit) : figure, ticker?.trim().toUpperCase()]
    .filter(Boolean)
    .join(' ')
}

/** Cents are enough for what costs more than one; smaller prices keep four figures. */
export function roundMarketPrice(price = 0): number {
  return Number(Math.abs(price) >= 1 ? price.toFixed(2) : price.toPrecision(4))
}

function addCode(figure: string, { code, prefixCode }: Unit): string {
  return prefixCode ? figure.replace(/^(\D*)/, `$1${code}`) : `${figure} ${code}`
}

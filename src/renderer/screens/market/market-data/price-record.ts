import { differenceInCalendarDays } from 'date-fns'
import type { MarketItem } from '#core/market/market-api.ts'
import { describeTrend } from '#renderer/screens/balance/price/percentage-trend.ts'

const ages: [unit: Intl.RelativeTimeFormatUnit, days: number][] = [
  ['year', 365],
  ['month', 30],
  ['week', 7],
  ['day', 1],
]

/** "5 January 2025 (3 months ago)"; a dash for what is no date. */
export function describeRecordDate(date: string | undefined, locale: string): string {
  const time = Date.parse(date ?? '')
  if (Number.isNaN(time)) return '-'
  const day = new Intl.DateTimeFormat(locale, { dateStyle: 'long' }).format(time)
  return `${day} (${describeAge(differenceInCalendarDays(Date.now(), time), locale)})`
}

function describeAge(days: number, locale: string): string {
  const [unit, length] = ages.find(([, length]) => days >= length) ?? (['day', 1] as const)
  const format = new Intl.RelativeTimeFormat(locale, { numeric: 'auto' })
  return format.format(-Math.floor(days / length), unit)
}

/** How far the price is from its record: "-23.40%". */
export function describeDistance(
  price: MarketItem['price'],
  record: number | undefined,
  locale: string,
): string {
  if (!price || !record) return '-'
  return describeTrend((100 * (price - record)) / record, locale).percentageText
}

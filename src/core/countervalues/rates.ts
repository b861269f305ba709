import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Currency } from '#core/currencies/currency.ts'

/** Prices of one whole unit, in whole units of the pair's target. */
export type PairRates = {
  latest?: { price: number; time: number }
  history?: RateHistory
}

export type RateHistory = {
  /** By the UTC day, `2024-05-31`, at whose start the price was taken. */
  daily: Record<string, number>
  /** By the UTC hour, `2024-05-31T13`. */
  hourly: Record<string, number>
  /** The days and hours that the service was asked for: it may know no price for some of them. */
  askedFrom: string
  askedTo: string
  /** The day of the last answer that held all of it. */
  wholeOn?: string
}

export type CountervaluesState = Record<string, PairRates>

export type CurrencyPair = { from: Currency; to: Currency }

const HOUR = 3_600_000
const DAY = 24 * HOUR
/** What counts as the present. Portfolios take the same moment for a minute. */
const NOW = 2 * 60_000

/** A price stands in for missing ones after it, but not for longer than this. */
const LONGEST_GAP = 7 * DAY

/** What the countervalues service calls a currency. */
export function countervalueId(currency: Currency): string {
  return currency.type === 'FiatCurrency' ? currency.ticker : currency.id
}

export function countervaluePairId({ from, to }: CurrencyPair): string {
  return `${countervalueId(to)} ${countervalueId(from)}`
}

export type Calculation = CurrencyPair & {
  /** In the smallest unit of `from`. */
  value: number
  /** Now by default. */
  date?: Date | null
  disableRounding?: boolean
}

/** The countervalue in the smallest unit of `to`, or nothing without a rate. */
export function calculate(
  state: CountervaluesState,
  { from, to, value, date, disableRounding }: Calculation,
): number | undefined {
  const rate = getUnitRate(state, { from, to }, date?.getTime())
  if (rate === undefined) return undefined
  return disableRounding ? value * rate : Math.round(value * rate)
}

/** The same for an exact amount. It is not rounded. */
export function calculateAmount(
  state: CountervaluesState,
  { from, to }: CurrencyPair,
  amount: BigNumber,
  time?: number,
): BigNumber | undefined {
  const rate = getUnitRate(state, { from, to }, time)
  return rate === undefined ? undefined : amount.times(rate)
}

/** Smallest units of `to` for one smallest unit of `from`; `time` is now by default. */
export function getUnitRate(
  state: CountervaluesState,
  pair: CurrencyPair,
  time?: number,
): number | undefined {
  return createRateReader(state, pair)(time)
}

/** The same for one who asks for many times. */
export function createRateReader(
  state: CountervaluesState,
  pair: CurrencyPair,
): (time?: number) => number | undefined {
  return readerOf(state, pair, LONGEST_GAP)
}

/**
 * For charts, where a missing price must not look like a loss: the price before it holds, however
 * old it is, or else the first one after it.
 */
export function createChartRateReader(
  state: CountervaluesState,
  pair: CurrencyPair,
): (time?: number) => number | undefined {
  const rateAt = readerOf(state, pair, Number.POSITIVE_INFINITY)
  const { latest, history } = state[countervaluePairId(pair)] ?? {}
  const oldest = history && seriesOf(history).times[0]
  const first = rateAt(oldest ?? latest?.time)
  return time => rateAt(time) ?? first
}

function readerOf(state: CountervaluesState, { from, to }: CurrencyPair, longestGap: number) {
  if (countervalueId(from) === countervalueId(to)) return () => 1
  const rates = state[countervaluePairId({ from, to })]
  const scale = 10 ** (magnitudeOf(to) - magnitudeOf(from))
  return (time?: number) => {
    const price = findPrice(rates, time, longestGap)
    return price === undefined ? undefined : price * scale
  }
}

export function magnitudeOf(currency: Currency): number {
  return currency.units[0]?.magnitude ?? 0
}

function findPrice(
  { latest, history }: PairRates = {},
  time = Date.now(),
  longestGap: number,
): number | undefined {
  // Where the clock was set back, the newest price is one of the future.
  if (latest && (time >= latest.time || time > Date.now() - NOW)) return latest.price
  return history && findInSeries(seriesOf(history), time, longestGap)
}

type Series = { times: Float64Array; prices: Float64Array }
const seriesByHistory = new WeakMap<RateHistory, Series>()

/** Days and hours in one list, oldest first. It is built once for each state of the history. */
function seriesOf(history: RateHistory): Series {
  const known = seriesByHistory.get(history)
  if (known) return known
  const points = [
    ...Object.entries(history.daily).map(([day, price]) => [Date.parse(day), price] as const),
    ...Object.entries(history.hourly).map(
      ([hour, price]) => [Date.parse(`${hour}:00Z`), price] as const,
    ),
  ].sort(([a], [b]) => a - b)
  const series = {
    times: Float64Array.from(points, ([time]) => time),
    prices: Float64Array.from(points, ([, price]) => price),
  }
  seriesByHistory.set(history, series)
  return series
}

function findInSeries(
  { times, prices }: Series,
  time: number,
  longestGap: number,
): number | undefined {
  let low = 0
  let high = times.length
  while (low < high) {
    const middle = (low + high) >> 1
    if ((times[middle] as number) <= time) low = middle + 1
    else high = middle
  }
  const found = times[low - 1]
  return found === undefined || time - found > longestGap ? undefined : prices[low - 1]
}

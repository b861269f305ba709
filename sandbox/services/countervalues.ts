import { countervaluesPaths } from '#core/countervalues/countervalues-protocol.ts'
import { failure, type Query } from '../service.ts'
import type { Market } from './markets.ts'
import { fiatPrices } from './price-table.ts'
import { priceAt } from './prices.ts'

const HOUR = 3_600_000

export type Prices = {
  /** Units of `to` (a money's ticker or a currency id) for one unit of `from`. */
  rateAt(from: string, to: string, time: number): number | undefined
}

export function createPrices(markets: Market[]): Prices {
  const byId = new Map(markets.map(market => [market.id, market]))
  const dollars = (currency: string, time: number) => {
    const market = byId.get(currency)
    return market ? priceAt(market, time) : fiatPrices[currency.toUpperCase()]
  }
  return {
    rateAt: (from, to, time) => {
      const price = dollars(from, time)
      const target = dollars(to, time)
      return price && target ? price / target : undefined
    },
  }
}

export function countervaluesRoutes(markets: Market[], prices: Prices) {
  const history = (step: number, labelLength: number) => (query: Query) => {
    const { from = '', to = '', start = '', end = '' } = query
    const first = parseMoment(start)
    const last = Math.min(parseMoment(end), Date.now())
    if (prices.rateAt(from, to, first) === undefined)
      throw failure(404, `no rates ${from} to ${to}`)
    const rates: Record<string, number | undefined> = {}
    for (let time = first; time <= last; time += step)
      rates[new Date(time).toISOString().slice(0, labelLength)] = prices.rateAt(from, to, time)
    return { from, to, start, end, rates }
  }

  return {
    [countervaluesPaths.supportedCryptos]: () => markets.map(({ id }) => id),
    [countervaluesPaths.supportedFiats]: () => Object.keys(fiatPrices),
    [countervaluesPaths.spotPrices]: ({ to = '', froms = '' }: Query) =>
      Object.fromEntries(froms.split(',').map(from => [from, prices.rateAt(from, to, Date.now())])),
    [countervaluesPaths.dailyRates]: history(24 * HOUR, '2024-05-31'.length),
    [countervaluesPaths.hourlyRates]: history(HOUR, '2024-05-31T13'.length),
  }
}

/** A day, or a day with its hour, in UTC. */
function parseMoment(text: string): number {
  const time = Date.parse(text.length > '2024-05-31'.length ? `${text}:00Z` : text)
  if (Number.isNaN(time)) throw failure(400, `"${text}" is no moment`)
  return time
}

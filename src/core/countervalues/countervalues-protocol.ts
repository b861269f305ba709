import { z } from 'zod'

/** The messages of the countervalues service, below the address in `TALISO_COUNTERVALUES_API`. */
export const countervaluesPaths = {
  supportedCryptos: '/v3/supported/crypto',
  supportedFiats: '/v3/supported/fiat',
  spotPrices: '/v3/spot/simple',
  dailyRates: '/v3/historical/daily/simple',
  hourlyRates: '/v3/historical/hourly/simple',
} as const

/** Prices are for one whole unit, in whole units of `to`. */
export type SpotPricesQuery = {
  /** The target's ticker, or the id of a target that is a coin. */
  to: string
  /** Currency ids, joined by commas. */
  froms: string
}

export type HistoricalRatesQuery = {
  from: string
  to: string
  /** `2024-05-31` for daily rates, `2024-05-31T13` for hourly ones; always UTC. Both ends count. */
  start: string
  end: string
}

/** Entries that are no text are dropped. */
export const supportedListSchema = z
  .array(z.unknown())
  .transform(list => list.filter(entry => typeof entry === 'string'))

const priceMap = z
  .record(z.string(), z.unknown())
  .transform(
    prices => Object.fromEntries(Object.entries(prices).filter(isPrice)) as Record<string, number>,
  )

/** Currency id to price. The service leaves out what it has no price for. */
export const spotPricesSchema = priceMap

/** `rates` goes from a day or an hour, written as in the query, to the price at its start. */
export const historicalRatesSchema = z.object({
  from: z.string(),
  to: z.string(),
  start: z.string(),
  end: z.string(),
  rates: priceMap,
})

export type SpotPrices = z.infer<typeof spotPricesSchema>
export type HistoricalRates = z.infer<typeof historicalRatesSchema>

function isPrice([, price]: [string, unknown]): boolean {
  return typeof price === 'number' && Number.isFinite(price) && price >= 0
}

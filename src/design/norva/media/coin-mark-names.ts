import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'

/**
 * Under which names the collection of marks may have that of a coin, the surest first: tickers are
 * not unique. A token has none: a worthless one may carry any ticker.
 */
export const coinMarkNames: ReadonlyMap<string, readonly string[]> = new Map(
  listCryptoCurrencies().map(({ id, ticker }) => [
    id,
    [id.replaceAll('_', '-'), ticker.toLowerCase()],
  ]),
)

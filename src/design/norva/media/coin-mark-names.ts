import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'

/** Its coin is better known than the chain, and stands for all dollars of that name. */
const namedByCoin = ['arc']

/**
 * Under which names the collection of marks may have that of a coin, the surest first: tickers are
 * not unique. A token has none: a worthless one may carry any ticker.
 */
export const coinMarkNames: ReadonlyMap<string, readonly string[]> = new Map(
  listCryptoCurrencies().map(({ id, ticker }) => [
    id,
    [...(namedByCoin.includes(id) ? [] : [id.replaceAll('_', '-')]), ticker.toLowerCase()],
  ]),
)

import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import { isTokenCurrency, type TokenCurrency } from '#core/currencies/currency.ts'
import { coinMarkets } from './price-table.ts'
import { tokenMarkets } from './price-table-tokens.ts'
import { seededNumber } from './seeded-number.ts'

export type Market = {
  /** A currency id. */
  id: string
  name: string
  ticker: string
  price: number
  supply: number
  isStable: boolean
  /** Markets of one course rise and fall together. */
  course: string
  token?: TokenCurrency
}

/** Everything that has a price, the largest first. */
export function listMarkets(familyTokens: TokenCurrency[]): Market[] {
  const coins = listCryptoCurrencies()
  const known = new Map([
    ...tokenMarkets.map(({ token, price, supply }) => [token.id, [price, supply]] as const),
    ...Object.entries(coinMarkets),
  ])
  const everything = [...coins, ...tokenMarkets.map(({ token }) => token), ...familyTokens]
  const originals = new Map(
    everything.filter(({ id }) => known.has(id)).map(({ ticker, id }) => [ticker, known.get(id)]),
  )
  return everything
    .map((currency): Market => {
      const { id, name, ticker } = currency
      const original = originals.get(ticker)
      const [price, supply] =
        known.get(id) ?? (original ? onAnotherChain(original) : smallMarket(id))
      const token = isTokenCurrency(currency) ? currency : undefined
      const course = wrappers[ticker] ?? ticker
      return { id, name, ticker, price, supply, isStable: price === 1, course, token }
    })
    .sort((a, b) => worth(b) - worth(a))
}

export const worth = ({ price, supply }: Market) => price * supply

/** Tokens that stand for another coin, by ticker. */
const wrappers: Record<string, string> = { WETH: 'ETH', stETH: 'ETH', WBTC: 'BTC' }

type Figures = readonly [price: number, supply: number]

const onAnotherChain = ([price, supply]: Figures): Figures => [price, supply / 50]

/** Between 1 and 100 million dollars in all, in coins of some cents to some dollars. */
function smallMarket(id: string): Figures {
  const price = 10 ** seededNumber(`${id} price`, 0)
  const total = 10 ** (7 + seededNumber(`${id} total`, 0))
  return [price, Math.round(total / price)]
}

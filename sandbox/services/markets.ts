import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import { isTokenCurrency, type TokenCurrency } from '#core/currencies/currency.ts'
import { coinMarkets, maxSupplies } from './price-table.ts'
import { tokenMarkets } from './price-table-tokens.ts'
import { seededNumber } from './seeded-number.ts'

/** What one currency costs. */
export type Market = {
  /** A currency id. */
  id: string
  name: string
  ticker: string
  price: number
  supply: number
  maxSupply: number | null
  isStable: boolean
  isStock: boolean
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
        known.get(id) ?? (original ? onAnotherChain(original) : smallMarket(currency))
      const token = isTokenCurrency(currency) ? currency : undefined
      const course = wrappers[ticker] ?? ticker
      return {
        id,
        name,
        ticker,
        price,
        supply,
        maxSupply: maxSupplies[id] ?? null,
        isStable: price === 1,
        isStock: stockIds.has(id),
        course,
        token,
      }
    })
    .sort((a, b) => worth(b) - worth(a))
}

const stockIds = new Set(tokenMarkets.flatMap(({ token, isStock }) => (isStock ? token.id : [])))

/** An asset as people know it, with every network that it lives on. */
export type Asset = {
  /** How the price source and the market list name it. */
  id: string
  markets: [main: Market, ...others: Market[]]
}

/** The largest first, as are the markets. */
export function groupByAsset(markets: Market[]): Asset[] {
  const byTicker = new Map<string, Asset['markets']>()
  for (const market of markets) {
    const group = byTicker.get(market.ticker)
    if (group) group.push(market)
    else byTicker.set(market.ticker, [market])
  }
  return [...byTicker.values()].map(group => ({
    id: group[0].name.toLowerCase().replaceAll(/[^a-z0-9]+/g, '-'),
    markets: group,
  }))
}

export const worth = ({ price, supply }: Market) => price * supply

/** Tokens that stand for another coin, by ticker. */
const wrappers: Record<string, string> = { WETH: 'ETH', stETH: 'ETH', WBTC: 'BTC' }

type Figures = readonly [price: number, supply: number]

const onAnotherChain = ([price, supply]: Figures): Figures => [price, supply / 50]

/** Between 1 and 100 million dollars in all, in coins of some cents to some dollars. */
function smallMarket({ id, name }: Pick<Market, 'id' | 'name'>): Figures {
  const price = name.endsWith('Dollar') ? 1 : 10 ** seededNumber(`${id} price`, 0)
  const total = 10 ** (7 + seededNumber(`${id} total`, 0))
  return [price, Math.round(total / price)]
}

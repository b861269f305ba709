import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { type AssetsDataAnswer, assetsDataPath } from '#core/market/market-protocol.ts'
import type { Query } from '../service.ts'
import type { Prices } from './countervalues.ts'
import { describeMarket } from './market-records.ts'
import type { Market } from './markets.ts'

/** One asset as people know it, with every network that it lives on; the largest market first. */
type Asset = { id: string; markets: [Market, ...Market[]]; rank: number }

const interestRates: AssetsDataAnswer['interestRates'] = {
  ethereum: { value: 0.031, type: 'APY' },
  solana: { value: 0.068, type: 'APY' },
  cosmos: { value: 0.165, type: 'APR' },
  'ethereum/erc20/usd__coin': { value: 0.042, type: 'APY' },
}

export function assetsDataRoutes(markets: Market[], prices: Prices) {
  const assets = groupByTicker(markets)
  return {
    [assetsDataPath]: (query: Query): AssetsDataAnswer => {
      const start = Number(query.cursor ?? 0)
      const end = start + Number(query.pageSize ?? 50)
      const asked = assets.filter(asset => isAskedFor(asset, query))
      const page = asked.slice(start, end)
      const listed = page.flatMap(asset => asset.markets)
      return {
        cryptoAssets: Object.fromEntries(page.map(asset => [asset.id, describeAsset(asset)])),
        networks: Object.fromEntries(
          listed.map(networkOf).map(id => [id, { id, name: getCryptoCurrencyById(id).name }]),
        ),
        cryptoOrTokenCurrencies: Object.fromEntries(
          listed.map(({ id, token }) => [id, token ?? { type: 'CryptoCurrency', id }]),
        ),
        interestRates,
        markets: Object.fromEntries(
          page.map(({ id, markets: [main], rank }) => [
            id,
            describeMarket(main, rank, prices, 'usd', Date.now()),
          ]),
        ),
        currenciesOrder: {
          key: 'marketCap',
          order: 'desc',
          metaCurrencyIds: page.map(({ id }) => id),
        },
        pagination: { nextCursor: end < asked.length ? String(end) : null },
      }
    },
  }
}

function groupByTicker(markets: Market[]): Asset[] {
  const byTicker = new Map<string, [Market, ...Market[]]>()
  for (const market of markets) {
    const group = byTicker.get(market.ticker)
    if (group) group.push(market)
    else byTicker.set(market.ticker, [market])
  }
  return [...byTicker.values()].map((group, index) => ({
    id: `urn:crypto:meta-currency:${group[0].name.toLowerCase().replaceAll(/[^a-z0-9]+/g, '_')}`,
    markets: group,
    rank: index + 1,
  }))
}

function describeAsset({ id, markets }: Asset) {
  const [{ ticker, name }] = markets
  const assetsIds = Object.fromEntries(markets.map(market => [networkOf(market), market.id]))
  return { id, ticker, name, assetsIds }
}

const networkOf = ({ id, token }: Market) => token?.parentCurrencyId ?? id

function isAskedFor({ markets }: Asset, { search = '', currencyIds, category }: Query): boolean {
  const [{ name, ticker }] = markets
  const asked = currencyIds?.split(',')
  const isStable = markets.every(market => market.isStable)
  return (
    `${name} ${ticker}`.toLowerCase().includes(search.toLowerCase()) &&
    (!asked || markets.some(({ id }) => asked.includes(id))) &&
    (!category || (category === 'stablecoins' && isStable))
  )
}

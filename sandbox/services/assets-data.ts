import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { type AssetsDataAnswer, assetsDataPath } from '#core/market/market-protocol.ts'
import type { Query } from '../service.ts'
import type { Prices } from './countervalues.ts'
import { describeMarket, isInCategory } from './market-records.ts'
import type { Asset, Market } from './markets.ts'

const interestRates: AssetsDataAnswer['interestRates'] = {
  ethereum: { value: 0.031, type: 'APY' },
  solana: { value: 0.068, type: 'APY' },
  cosmos: { value: 0.165, type: 'APR' },
  'ethereum/erc20/usd__coin': { value: 0.042, type: 'APY' },
}

export function assetsDataRoutes(assets: Asset[], prices: Prices) {
  return {
    [assetsDataPath]: (query: Query): AssetsDataAnswer => {
      const start = Number(query.cursor ?? 0)
      const end = start + Number(query.pageSize ?? 50)
      const asked = assets.filter(asset => isAskedFor(asset, query))
      const page = asked.slice(start, end)
      const listed = page.flatMap(asset => asset.markets)
      return {
        cryptoAssets: Object.fromEntries(
          page.map(asset => [metaIdOf(asset), describeAsset(asset)]),
        ),
        networks: Object.fromEntries(
          listed.map(networkOf).map(id => [id, { id, name: getCryptoCurrencyById(id).name }]),
        ),
        cryptoOrTokenCurrencies: Object.fromEntries(
          listed.map(({ id, token }) => [id, token ?? { type: 'CryptoCurrency', id }]),
        ),
        interestRates,
        markets: Object.fromEntries(
          page.map(asset => [
            metaIdOf(asset),
            describeMarket(asset, assets.indexOf(asset) + 1, prices, 'usd', Date.now()),
          ]),
        ),
        currenciesOrder: {
          key: 'marketCap',
          order: 'desc',
          metaCurrencyIds: page.map(metaIdOf),
        },
        pagination: { nextCursor: end < asked.length ? String(end) : null },
      }
    },
  }
}

const metaIdOf = ({ id }: Asset) => `urn:crypto:meta-currency:${id.replaceAll('-', '_')}`

function describeAsset(asset: Asset) {
  const { markets } = asset
  const [{ ticker, name }] = markets
  const assetsIds = Object.fromEntries(markets.map(market => [networkOf(market), market.id]))
  return { id: metaIdOf(asset), ticker, name, assetsIds }
}

const networkOf = ({ id, token }: Market) => token?.parentCurrencyId ?? id

function isAskedFor({ markets }: Asset, { search = '', currencyIds, category }: Query): boolean {
  const [{ name, ticker, isStable, isStock }] = markets
  const asked = currencyIds?.split(',')
  return (
    `${name} ${ticker}`.toLowerCase().includes(search.toLowerCase()) &&
    (!asked || markets.some(({ id }) => asked.includes(id))) &&
    (!category || isInCategory(category, { isStable, isStock }))
  )
}

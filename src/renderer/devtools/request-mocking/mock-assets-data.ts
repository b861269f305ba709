import type { TokenCurrency } from '#core/currencies/currency.ts'
import { parseCurrencyId, parseTokenId } from '#core/currencies/currency-id.ts'
import type { AssetsDataAnswer } from '#core/market/market-protocol.ts'

export type MockAsset = {
  ticker: string
  /** Otherwise the ticker in small letters. */
  slug?: string
  name?: string
  market?: AssetsDataAnswer['markets'][string]
  token?: {
    network: string
    networkName?: string
    tokenType: string
    contractAddress: string
    magnitude?: number
  }
}

/** What the assets service would answer if these were all assets. */
export function buildMockAssetsData(assets: readonly MockAsset[]): AssetsDataAnswer {
  const entries = assets.map(asset => {
    const { ticker, slug = ticker.toLowerCase(), name = ticker, market, token } = asset
    const id = `urn:crypto:meta-currency:${slug}`
    return {
      id,
      ticker,
      name,
      market,
      token: token && describeToken({ ticker, slug, name, token }),
    }
  })
  const tokens = entries.flatMap(({ token }) => token ?? [])
  return {
    cryptoAssets: Object.fromEntries(
      entries.map(({ id, ticker, name, token }) => [
        id,
        { id, ticker, name, assetsIds: token ? { [token.network.id]: token.currency.id } : {} },
      ]),
    ),
    networks: Object.fromEntries(tokens.map(({ network }) => [network.id, network])),
    cryptoOrTokenCurrencies: Object.fromEntries(
      tokens.map(({ currency }) => [currency.id, currency]),
    ),
    interestRates: {},
    markets: Object.fromEntries(
      entries.flatMap(({ id, market }) => (market ? [[id, market]] : [])),
    ),
    currenciesOrder: {
      key: 'marketCap',
      order: 'desc',
      metaCurrencyIds: entries.map(({ id }) => id),
    },
    pagination: {},
  }
}

type NamedToken = Required<Pick<MockAsset, 'ticker' | 'slug' | 'name' | 'token'>>

function describeToken({ ticker, slug, name, token }: NamedToken) {
  const { network: id, tokenType, contractAddress, magnitude = 8 } = token
  const { networkName = id.charAt(0).toUpperCase() + id.slice(1) } = token
  const currency: TokenCurrency = {
    type: 'TokenCurrency',
    id: parseTokenId(`${id}/${tokenType}/${slug}`),
    name,
    ticker,
    contractAddress,
    parentCurrencyId: parseCurrencyId(id),
    tokenType,
    units: [{ name: ticker, code: ticker, magnitude }],
  }
  return { network: { id, name: networkName }, currency }
}

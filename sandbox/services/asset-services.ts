import type { TokenCurrency } from '#core/currencies/currency.ts'
import { jsonService, type SandboxService } from '../service.ts'
import { assetsDataRoutes } from './assets-data.ts'
import { countervaluesRoutes, createPrices } from './countervalues.ts'
import { cryptoAssetsRoutes } from './crypto-assets.ts'
import { marketRoutes, priceSourceRoutes } from './market-records.ts'
import { listMarkets } from './markets.ts'

/** Prices, market lists, tokens and assets: they all describe the same markets. */
export function createAssetServices(familyTokens: TokenCurrency[]): SandboxService[] {
  const markets = listMarkets(familyTokens)
  const prices = createPrices(markets)
  return [
    jsonService('countervalues', {
      ...countervaluesRoutes(markets, prices),
      ...marketRoutes(markets, prices),
    }),
    jsonService('prices', priceSourceRoutes(markets, prices)),
    jsonService('assets', {
      ...assetsDataRoutes(markets, prices),
      ...cryptoAssetsRoutes(markets.flatMap(({ token }) => token ?? [])),
    }),
  ]
}

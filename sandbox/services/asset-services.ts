import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { DescribeAssets } from '../family.ts'
import { jsonService, type SandboxService } from '../service.ts'
import { assetsDataRoutes } from './assets-data.ts'
import { countervaluesRoutes, createPrices } from './countervalues.ts'
import { cryptoAssetsRoutes } from './crypto-assets.ts'
import { marketRoutes, priceSourceRoutes } from './market-records.ts'
import { groupByAsset, listMarkets } from './markets.ts'

/** Prices, market lists, tokens and assets: they all describe the same markets. */
export function createAssetServices(
  familyTokens: TokenCurrency[],
  unpricedTokens: TokenCurrency[],
  describe: DescribeAssets,
): SandboxService[] {
  const markets = listMarkets(familyTokens)
  const assets = groupByAsset(markets)
  const prices = createPrices(markets)
  return [
    jsonService('countervalues', {
      ...countervaluesRoutes(markets, prices),
      ...marketRoutes(assets, prices),
    }),
    jsonService('prices', priceSourceRoutes(assets, prices)),
    jsonService('assets', {
      ...assetsDataRoutes(assets, prices),
      ...cryptoAssetsRoutes(
        [...markets.flatMap(({ token }) => token ?? []), ...unpricedTokens],
        describe,
      ),
    }),
  ]
}

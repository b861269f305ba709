import type { Unit } from '#core/currencies/currency.ts'
import { formatMarketNumber } from '#core/display/market-number.ts'
import type { MarketItem } from '#core/market/market-api.ts'

export type MarketStat = { key: string; labelKey: string; value: string; tooltipKey?: string }

type Options = { unit: Unit; locale: string; t(key: string): string }

export function listMarketStats(
  market: Partial<MarketItem>,
  { unit, locale, t }: Options,
): MarketStat[] {
  const { marketcap, marketcapRank = 0, circulatingSupply, maxSupply, totalVolume, ticker } = market
  const money = (value: number | undefined) =>
    formatMarketNumber({ value, unit, locale, shorten: true })
  const coins = (value: number | undefined) =>
    formatMarketNumber({ value, locale, shorten: true, ...(value && ticker && { ticker }) })
  return [
    {
      key: 'market_cap',
      labelKey: 'market.marketList.marketCap',
      value: money(marketcap),
      tooltipKey: 'assetDetails.marketCapTooltip',
    },
    {
      key: 'market_rank',
      labelKey: 'assetDetails.marketRank',
      value: marketcapRank > 0 ? `#${marketcapRank}` : '-',
    },
    {
      key: 'circulating_supply',
      labelKey: 'market.detailsPage.circulatingSupply',
      value: coins(circulatingSupply),
      tooltipKey: 'assetDetails.circulatingSupplyTooltip',
    },
    {
      key: 'max_supply',
      labelKey: 'market.detailsPage.maxSupply',
      // A coin that circulates without a known limit has none.
      value: !maxSupply && circulatingSupply ? t('assetDetails.noMaxSupply') : coins(maxSupply),
      tooltipKey: 'assetDetails.maxSupplyTooltip',
    },
    {
      key: 'trading_volume_24h',
      labelKey: 'assetDetails.tradingVolume24h',
      value: money(totalVolume),
      tooltipKey: 'assetDetails.tradingVolume24hTooltip',
    },
  ]
}

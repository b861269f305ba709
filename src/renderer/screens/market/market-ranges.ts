import type { MarketRange } from '#core/market/market-api.ts'

/** The ranges that the market list offers, with the keys of their labels. */
export const MARKET_LIST_RANGES: { value: MarketRange; labelKey: string }[] = [
  { value: '1h', labelKey: 'market.range.1H_label' },
  { value: '24h', labelKey: 'market.range.1D_label' },
  { value: '7d', labelKey: 'market.range.1W_label' },
  { value: '30d', labelKey: 'market.range.1M_label' },
  { value: '1y', labelKey: 'market.range.1Y_label' },
]

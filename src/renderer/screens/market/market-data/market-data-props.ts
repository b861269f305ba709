import type { Unit } from '#core/currencies/currency.ts'
import type { MarketItem } from '#core/market/market-api.ts'

export type MarketDataProps = {
  market: Partial<MarketItem>
  unit: Unit
  locale: string
  /** For analytics. */
  currencyId: string | undefined
}

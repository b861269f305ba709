import { useRef } from 'react'
import { useNavigate } from 'react-router'
import { getCurrentRouteName, setCurrentRouteName, track } from '#core/analytics/track.ts'
import { formatMarketNumber, roundMarketPrice } from '#core/display/market-number.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import type { MarketItem, MarketRange } from '#core/market/market-api.ts'
import { getAssetOrMarketPath } from '#renderer/shell/routes/asset-paths.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { marketCategorySelector } from '../../market.slice.ts'
import { MarketActionsPage } from '../../trade/use-market-trade-actions.ts'
import { useCounterValueUnit } from '../../use-counter-value-unit.ts'

export type MarketRowInput = {
  entry: MarketItem
  counterCurrency: string
  locale: string
  range: MarketRange
  isStarred: boolean
  toggleStar(marketId: string, isStarred: boolean): void
}

/** The figures of a market as text; a dash for what is not known. */
export function useMarketFigures({ entry, counterCurrency, locale }: MarketRowInput) {
  const unit = useCounterValueUnit(counterCurrency)
  const write = (value: number | undefined, shorten = false) =>
    formatMarketNumber({ value, unit, locale, shorten })
  return {
    price: write(roundMarketPrice(entry.price)),
    volume: write(entry.totalVolume, true),
    marketCap: write(entry.marketcap, true),
  }
}

/** Leads to the page of a market, which gets its names at once in this way. */
export function useOpenMarket(entry: MarketItem): () => void {
  const navigate = useNavigate()
  const { shouldDisplayAggregatedAssets } = useWallet40Flags('desktop')
  return () => {
    setCurrentRouteName(MarketActionsPage.Market)
    void navigate(getAssetOrMarketPath(entry.id, shouldDisplayAggregatedAssets), { state: entry })
  }
}

export function useMarketRow(input: MarketRowInput) {
  const { entry, range, isStarred, toggleStar } = input
  const { getState } = useAppStore()
  const openMarket = useOpenMarket(entry)
  const isTogglePending = useRef(false)
  return {
    ...useMarketFigures(input),
    change: entry.priceChangePercentage[range],
    open() {
      openMarket()
      void track('button_clicked', {
        button: 'Asset',
        currency: entry.id,
        page: getCurrentRouteName(),
        category: marketCategorySelector(getState()),
      })
    },
    selectFavourite() {
      isTogglePending.current = true
    },
    /** The row may leave the list with its star: not before its menu has closed. */
    onMenuOpenChange(isOpen: boolean) {
      if (isOpen || !isTogglePending.current) return
      isTogglePending.current = false
      toggleStar(entry.id, isStarred)
    },
  }
}

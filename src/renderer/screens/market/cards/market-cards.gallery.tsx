import { countervaluesApi } from '#core/countervalues/countervalues-api.ts'
import { marketApi } from '#core/market/market-api.ts'
import { priceSourceApi } from '#core/market/price-source-api.ts'
import { GalleryWallet } from '#renderer/screens/balance/gallery-wallet.tsx'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { MarketTopCardError, MarketTopCardLoading } from './market-top-card.tsx'
import { MarketTopCards } from './market-top-cards.tsx'

const status = {
  timestamp: '',
  error_code: 0,
  error_message: '',
  elapsed: 0,
  credit_count: 0,
}

function answerAll({ dispatch }: AppStore) {
  const { upsertQueryData } = marketApi.util
  dispatch(upsertQueryData('getAltSeasonIndex', undefined, { value: 30 }))
  dispatch(
    upsertQueryData('getFearAndGreedIndex', undefined, {
      data: { value: 72, value_classification: 'Greed', update_time: '' },
      status,
    }),
  )
  dispatch(
    priceSourceApi.util.upsertQueryData('getWholeMarket', 'usd', {
      marketCap: 3.412e12,
      changePercentage24h: -1.234,
    }),
  )
  dispatch(countervaluesApi.util.upsertQueryData('getUsdRate', 'eur', 0.9))
}

export const Cards = () => (
  <GalleryWallet prepare={answerAll}>
    <MarketTopCards />
  </GalleryWallet>
)

export const Others = () => (
  <div className="flex gap-16 *:min-w-0 *:flex-1">
    <MarketTopCardLoading />
    <MarketTopCardError titleKey="market.topCards.globalMarketCap.title" hasTrailing={false} />
    <MarketTopCardError titleKey="market.topCards.altSeason.title" />
  </div>
)

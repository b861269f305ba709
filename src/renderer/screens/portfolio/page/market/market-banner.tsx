import { useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { HorizontalScroller } from '#design/older/utility-layout/horizontal-scroller.tsx'
import { AssetSectionHeader } from '#renderer/screens/asset/asset-section-header.tsx'
import { isFearAndGreedAvailable } from '#renderer/screens/market/cards/fear-and-greed.ts'
import { FearAndGreedTopCard } from '#renderer/screens/market/cards/fear-and-greed-card.tsx'
import { getParsedSystemLocale } from '#renderer/shell/i18n/app-locale.ts'
import {
  MarketBannerErrorTile,
  MarketBannerLoadingTile,
  MarketBannerTile,
  MarketBannerViewAllTile,
} from './market-banner-tiles.tsx'
import type { TrendingAsset } from './trending-asset.ts'

type Props = { items: TrendingAsset[]; isLoading: boolean; isError: boolean }

const loadingTiles = [1, 2, 3, 4]

export function MarketBanner(props: Props) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  return (
    <section className="flex flex-col gap-12">
      <AssetSectionHeader
        title={t('marketBanner.title')}
        onSeeAll={() => void navigate('/market')}
      />
      <HorizontalScroller>
        <div className="flex w-max gap-8 *:w-auto *:shrink-0">
          {isFearAndGreedAvailable(getParsedSystemLocale().region) && (
            <FearAndGreedTopCard interactive={false} />
          )}
          <MarketTiles {...props} />
        </div>
      </HorizontalScroller>
    </section>
  )
}

function MarketTiles({ items, isLoading, isError }: Props) {
  if (isLoading) return loadingTiles.map(tile => <MarketBannerLoadingTile key={tile} />)
  if (isError) return <MarketBannerErrorTile />
  if (items.length === 0) return null
  return (
    <>
      {items.map(item => (
        <MarketBannerTile key={item.id} item={item} />
      ))}
      <MarketBannerViewAllTile />
    </>
  )
}

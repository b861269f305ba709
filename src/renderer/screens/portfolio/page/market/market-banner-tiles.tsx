import { useNavigate } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { formatMarketNumber, roundMarketPrice } from '#core/display/market-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { ArrowRight, Warning } from '#design/norva/icons/icon-set.tsx'
import { KitCard, KitCardHeader } from '#design/norva/lists/kit-card.tsx'
import { ListItemContent, ListItemLeading } from '#design/norva/lists/row-parts.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Trend } from '#design/norva/media/trend.tsx'
import { MarketIcon } from '#renderer/screens/market/market-icon.tsx'
import { useCounterValueUnit } from '#renderer/screens/market/use-counter-value-unit.ts'
import { getAssetOrMarketPath } from '#renderer/shell/routes/asset-paths.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { PORTFOLIO_PAGE } from '../page-name.ts'
import type { TrendingAsset } from './trending-asset.ts'

const tile = 'h-80 justify-center'

export function MarketBannerTile({ item }: { item: TrendingAsset }) {
  const unit = useCounterValueUnit()
  const locale = useAppSelector(localeSelector)
  const navigate = useNavigate()
  const { shouldDisplayAggregatedAssets } = useWallet40Flags('desktop')
  const { id, name, ticker, price, priceChangePercentage24h } = item

  function open() {
    setCurrentRouteName(PORTFOLIO_PAGE)
    void navigate(getAssetOrMarketPath(id, shouldDisplayAggregatedAssets))
  }

  return (
    <KitCard className={tile} title={name} onClick={open}>
      <KitCardHeader>
        <ListItemLeading>
          <MarketIcon entry={item} />
        </ListItemLeading>
        <ListItemContent>
          <div className="flex items-center gap-8 body-3 text-muted">
            {ticker.toUpperCase()}
            <Trend size="sm" value={priceChangePercentage24h} />
          </div>
          <div className="body-2-semi-bold tabular-nums">
            {formatMarketNumber({ value: roundMarketPrice(price), unit, locale })}
          </div>
        </ListItemContent>
      </KitCardHeader>
    </KitCard>
  )
}

export function MarketBannerViewAllTile() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  return (
    <KitCard className={tile} onClick={() => void navigate('/market')}>
      <KitCardHeader>
        <Spot icon={ArrowRight} size={40} />
        <span className="body-2-semi-bold">{t('marketBanner.cta')}</span>
      </KitCardHeader>
    </KitCard>
  )
}

export const MarketBannerLoadingTile = () => (
  <KitCard type="info" className={tile} aria-busy="true">
    <KitCardHeader>
      <Skeleton className="size-32 rounded-full" />
      <div className="flex flex-col gap-8">
        <Skeleton className="h-10 w-64" />
        <Skeleton className="h-12 w-96" />
      </div>
    </KitCardHeader>
  </KitCard>
)

export function MarketBannerErrorTile() {
  const { t } = useTranslation()
  return (
    <KitCard type="info" className={tile}>
      <KitCardHeader>
        <Spot icon={Warning} size={40} appearance="warning" />
        <span className="body-2 text-muted">{t('portfolio.noPrices')}</span>
      </KitCardHeader>
    </KitCard>
  )
}

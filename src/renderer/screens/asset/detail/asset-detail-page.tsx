import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { NavBar, NavBarBackButton } from '#design/norva/surfaces/headers/nav-bar.tsx'
import { ASSET_PAGE } from '#renderer/screens/market/market-data/asset-page-name.ts'
import { AssetDetailLayout } from './asset-detail-layout.tsx'
import { useLeaveAsset } from './header/use-leave-asset.ts'
import { useAssetDetailViewModel } from './use-asset-detail-view-model.ts'

export function AssetDetailPage() {
  const asset = useAssetDetailViewModel()
  if (!asset) return <AssetNotFound />
  return (
    <>
      <TrackPage
        category={ASSET_PAGE}
        currency={asset.distributionItem?.currency.id ?? asset.talisoId}
      />
      <AssetDetailLayout asset={asset} />
    </>
  )
}

function AssetNotFound() {
  const { t } = useTranslation()
  return (
    <>
      <NavBar>
        <NavBarBackButton onClick={useLeaveAsset()} />
      </NavBar>
      <p className="mt-24 rounded-lg border border-dashed border-muted p-40 text-center body-2 text-muted">
        {t('assetDetails.notFound')}
      </p>
    </>
  )
}

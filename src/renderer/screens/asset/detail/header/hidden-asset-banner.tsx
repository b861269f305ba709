import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { ASSET_PAGE } from '#renderer/screens/market/market-data/asset-page-name.ts'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'
import { useAssetHiding } from './use-asset-hiding.ts'

/** Reminds of an asset that the user has taken out of the portfolio. */
export function HiddenAssetBanner({ asset }: { asset: AssetDetail }) {
  const { t } = useTranslation()
  const { isHidden, show } = useAssetHiding(asset)
  if (!isHidden) return null

  function showAgain() {
    const properties = { button: 'show_in_portfolio', currency: asset.talisoId, page: ASSET_PAGE }
    void track('button_clicked', properties)
    show()
  }
  return (
    <Banner
      appearance="info"
      description={t('assetDetails.hiddenBanner.description')}
      primaryAction={
        <ActionButton size="sm" appearance="transparent" onClick={showAgain}>
          {t('assetDetails.hiddenBanner.showAsset')}
        </ActionButton>
      }
    />
  )
}

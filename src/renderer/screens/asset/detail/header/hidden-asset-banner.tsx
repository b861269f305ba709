import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { ASSET_PAGE } from '#renderer/screens/market/market-data/asset-page-name.ts'
import { showToken } from '#renderer/shell/store/settings/settings.slice.ts'
import { blacklistedTokenIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

/** Reminds of an asset that the user has taken out of the portfolio. */
export function HiddenAssetBanner({ currencyId }: { currencyId: string }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isHidden = useAppSelector(blacklistedTokenIdsSelector).includes(currencyId)
  if (!isHidden) return null

  function show() {
    const properties = { button: 'show_in_portfolio', currency: currencyId, page: ASSET_PAGE }
    void track('button_clicked', properties)
    dispatch(showToken(currencyId))
  }
  return (
    <Banner
      appearance="info"
      description={t('assetDetails.hiddenBanner.description')}
      primaryAction={
        <ActionButton size="sm" appearance="transparent" onClick={show}>
          {t('assetDetails.hiddenBanner.showAsset')}
        </ActionButton>
      }
    />
  )
}

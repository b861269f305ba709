import { useTranslation } from '#core/display/use-translation.ts'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import {
  NavBar,
  NavBarBackButton,
  NavBarLeading,
  NavBarTitle,
  NavBarTrailing,
} from '#design/norva/surfaces/headers/nav-bar.tsx'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'
import { AssetHeaderOptionsMenu } from './asset-header-options-menu.tsx'
import { useLeaveAsset } from './use-leave-asset.ts'

/** Stays at the top while the page scrolls. */
export function AssetDetailHeader({ asset }: { asset: AssetDetail }) {
  const { t } = useTranslation()
  const leave = useLeaveAsset()
  const { talisoId, displayTicker, displayName, talisoCurrency } = asset
  return (
    <NavBar className="sticky -top-16 z-table-header -mx-4 -mt-8 bg-canvas px-4 py-8">
      <NavBarBackButton onClick={leave} aria-label={t('common.back')} />
      <NavBarLeading className="gap-8">
        {talisoId && <CryptoIcon talisoId={talisoId} ticker={displayTicker} size={24} />}
        <NavBarTitle title={displayName}>{displayTicker}</NavBarTitle>
      </NavBarLeading>
      {talisoCurrency && (
        <NavBarTrailing>
          <AssetHeaderOptionsMenu asset={asset} currencyId={talisoCurrency.id} />
        </NavBarTrailing>
      )}
    </NavBar>
  )
}

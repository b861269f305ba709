import { useTranslation } from '#core/display/use-translation.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Eye, EyeOff, More, Star, StarFill } from '#design/norva/icons/icon-set.tsx'
import {
  ActionsMenu,
  ActionsMenuContent,
  ActionsMenuItem,
  ActionsMenuTrigger,
} from '#design/norva/menus/actions-menu.tsx'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'
import { useAssetHeaderOptions } from './use-asset-header-options.ts'

type Props = { asset: AssetDetail; currencyId: string }

export function AssetHeaderOptionsMenu({ asset, currencyId }: Props) {
  const { t } = useTranslation()
  const options = useAssetHeaderOptions(asset, currencyId)
  const { isStarred, isHidden, canFavour, canHide } = options
  if (!canFavour && !canHide) return null
  return (
    <ActionsMenu>
      <ActionsMenuTrigger>
        <IconButton
          size="sm"
          appearance="gray"
          icon={More}
          aria-label={t('assetDetails.header.optionsMenu')}
        />
      </ActionsMenuTrigger>
      <ActionsMenuContent align="end">
        <ActionsMenuItem
          icon={isStarred ? StarFill : Star}
          disabled={!canFavour}
          onClick={options.toggleFavourite}
        >
          {t(`assetDetails.header.${isStarred ? 'removeFavourite' : 'addFavourite'}`)}
        </ActionsMenuItem>
        {canHide && (
          <ActionsMenuItem icon={isHidden ? Eye : EyeOff} onClick={options.toggleHidden}>
            {t(`assetDetails.header.${isHidden ? 'showInPortfolio' : 'hideFromPortfolio'}`)}
          </ActionsMenuItem>
        )}
      </ActionsMenuContent>
    </ActionsMenu>
  )
}

import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Eye, EyeOff, Settings } from '#design/norva/icons/icon-set.tsx'
import {
  ActionsMenu,
  ActionsMenuContent,
  ActionsMenuItem,
  ActionsMenuTrigger,
} from '#design/norva/menus/actions-menu.tsx'
import {
  hideTransactionsOnChartSelector,
  setHideTransactionsOnChart,
} from '#renderer/screens/market/market.slice.ts'
import { ASSET_PAGE } from '#renderer/screens/market/market-data/asset-page-name.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

/** Its choice holds for the charts of all assets. */
export function AssetChartOptionsMenu({ currencyId }: { currencyId: string }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isHidden = useAppSelector(hideTransactionsOnChartSelector)

  function toggle() {
    void track('button_clicked', {
      button: 'hide_transactions_graph',
      page: ASSET_PAGE,
      currency: currencyId,
      is_hidden: !isHidden,
    })
    dispatch(setHideTransactionsOnChart(!isHidden))
  }
  return (
    <ActionsMenu>
      <ActionsMenuTrigger>
        <IconButton
          size="xs"
          appearance="no-background"
          icon={Settings}
          aria-label={t('assetDetails.chartOptions.menu')}
        />
      </ActionsMenuTrigger>
      <ActionsMenuContent>
        <ActionsMenuItem icon={isHidden ? Eye : EyeOff} onClick={toggle}>
          {t(`assetDetails.chartOptions.${isHidden ? 'showTransactions' : 'hideTransactions'}`)}
        </ActionsMenuItem>
      </ActionsMenuContent>
    </ActionsMenu>
  )
}

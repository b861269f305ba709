import { useTranslation } from '#core/display/use-translation.ts'
import type { MarketItem } from '#core/market/market-api.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { ChartTrend, Dollar, More, Star, StarFill } from '#design/norva/icons/icon-set.tsx'
import {
  ActionsMenu,
  ActionsMenuContent,
  ActionsMenuItem,
  ActionsMenuTrigger,
} from '#design/norva/menus/actions-menu.tsx'
import { useEarnMenuLabel } from '#renderer/shell/stake-programs/use-earn-menu-label.ts'
import { MarketActionsPage, useMarketTradeActions } from '../../trade/use-market-trade-actions.ts'

type Props = {
  entry: MarketItem
  isStarred: boolean
  onFavouriteSelect(): void
  onMenuOpenChange(isOpen: boolean): void
}

export function MarketRowActions({ entry, isStarred, onFavouriteSelect, onMenuOpenChange }: Props) {
  const { t } = useTranslation()
  const earnLabel = useEarnMenuLabel()
  const trade = useMarketTradeActions({ currency: entry, page: MarketActionsPage.Market })
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: only keeps clicks from the row
    <div className="flex items-center justify-end gap-8" onClick={event => event.stopPropagation()}>
      {trade.availableOnSwap && (
        <ActionButton size="sm" appearance="transparent" onClick={trade.onSwap}>
          {t('accounts.contextMenu.swap')}
        </ActionButton>
      )}
      <ActionsMenu onOpenChange={onMenuOpenChange}>
        <ActionsMenuTrigger>
          <IconButton
            size="xs"
            appearance="no-background"
            icon={More}
            aria-label={t('market.marketTable.menu.more')}
          />
        </ActionsMenuTrigger>
        <ActionsMenuContent>
          {(trade.availableOnBuy || trade.availableOnSell) && (
            <ActionsMenuItem
              icon={Dollar}
              onClick={trade.availableOnBuy ? trade.onBuy : trade.onSell}
            >
              {t('market.marketTable.menu.buySell')}
            </ActionsMenuItem>
          )}
          {trade.availableOnStake && (
            <ActionsMenuItem icon={ChartTrend} onClick={trade.onStake}>
              {earnLabel}
            </ActionsMenuItem>
          )}
          <ActionsMenuItem icon={isStarred ? StarFill : Star} onClick={onFavouriteSelect}>
            {t(`market.marketTable.menu.${isStarred ? 'removeFromFavourites' : 'addToFavourites'}`)}
          </ActionsMenuItem>
        </ActionsMenuContent>
      </ActionsMenu>
    </div>
  )
}

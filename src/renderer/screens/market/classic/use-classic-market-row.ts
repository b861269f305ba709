import { useTranslation } from '#core/display/use-translation.ts'
import { useEarnMenuLabel } from '#renderer/shell/stake-programs/use-earn-menu-label.ts'
import {
  type MarketRowInput,
  useMarketFigures,
  useOpenMarket,
} from '../list/table/use-market-row.ts'
import { MarketActionsPage, useMarketTradeActions } from '../trade/use-market-trade-actions.ts'

export function useClassicMarketRow(input: MarketRowInput) {
  const { entry, range } = input
  const { t } = useTranslation()
  const earnLabel = useEarnMenuLabel()
  const trade = useMarketTradeActions({ currency: entry, page: MarketActionsPage.Market })
  const actions = [
    {
      type: 'buy',
      label: t('accounts.contextMenu.buy'),
      onClick: trade.onBuy,
      isAvailable: trade.availableOnBuy,
    },
    {
      type: 'sell',
      label: t('accounts.contextMenu.sell'),
      onClick: trade.onSell,
      isAvailable: trade.availableOnSell,
    },
    {
      type: 'swap',
      label: t('accounts.contextMenu.swap'),
      onClick: trade.onSwap,
      isAvailable: trade.availableOnSwap,
    },
    {
      type: 'stake',
      label: earnLabel,
      onClick: trade.onStake,
      isAvailable: trade.availableOnStake,
    },
  ] as const
  return {
    ...useMarketFigures(input),
    change: entry.priceChangePercentage[range],
    actions: actions.filter(({ isAvailable }) => isAvailable),
    open: useOpenMarket(entry),
  }
}

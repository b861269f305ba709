import { useDeferredValue } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import { track } from '#core/analytics/track.ts'
import { useCountervaluesState } from '#core/countervalues/use-countervalues.tsx'
import type { AccountLike } from '#core/model/account.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { ASSET_PAGE } from '#renderer/screens/market/market-data/asset-page-name.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { PnlCard } from '../../pnl/pnl-card.tsx'
import { PnlDetailDialog } from '../../pnl/pnl-detail-dialog.tsx'
import { useAssetPnL } from '../../pnl/use-pnl.ts'
import { usePnlViewModel } from '../../pnl/use-pnl-view-model.ts'

const ENTRY_PRICE = 'averageEntryPrice'

const noAccounts: AccountLike[] = []

/** What the user has gained or lost on the asset. */
export function AssetPnlCards({ item }: { item: DistributionItem }) {
  const { currency } = item
  // The first time this reads the whole history: the rest of the page need not wait.
  const accounts = useDeferredValue(item.accounts, noAccounts)
  const to = useAppSelector(counterValueCurrencySelector)
  const pnl = useAssetPnL(accounts, useCountervaluesState(), to)
  const { shouldDisplayPnl, items, dialog, detail } = usePnlViewModel({
    namespace: 'pnl.asset',
    pnlData: pnl,
    accountsCount: accounts.length,
    secondaryCard: {
      id: ENTRY_PRICE,
      titleKey: 'pnl.asset.entry.title',
      tooltipKey: 'pnl.asset.entry.tooltip',
      value: pnl?.averageEntryPrice ?? new BigNumber(0),
    },
  })
  if (!shouldDisplayPnl) return null

  function reportTooltip(isOpen: boolean) {
    if (!isOpen) return
    void track('button_clicked', {
      button: 'market_stat_definition',
      currency: currency.id,
      type: 'average_entry_price',
      page: ASSET_PAGE,
    })
  }
  return (
    <div className="grid grid-cols-2 gap-16">
      {items.map(card => (
        <PnlCard
          key={card.id}
          {...card}
          {...(card.type === 'info' &&
            card.id === ENTRY_PRICE && { onTooltipOpenChange: reportTooltip })}
        />
      ))}
      <PnlDetailDialog open={dialog.isOpen} onOpenChange={dialog.onOpenChange} {...detail} />
    </div>
  )
}

import { BigNumber } from '#core/amounts/big-number.ts'
import { useCountervaluesState } from '#core/countervalues/use-countervalues.tsx'
import { GalleryWallet } from '#renderer/screens/balance/gallery-wallet.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { PnlCard } from './pnl-card.tsx'
import { buildPortfolioPnlCards } from './pnl-cards.ts'
import { PnlDetailDialog } from './pnl-detail-dialog.tsx'
import { useAssetPnL, usePortfolioPnL } from './use-pnl.ts'
import { usePnlViewModel } from './use-pnl-view-model.ts'

export const Portfolio = () => (
  <GalleryWallet>
    <PortfolioCards />
  </GalleryWallet>
)

function PortfolioCards() {
  const accounts = useAppSelector(accountsSelector)
  const to = useAppSelector(counterValueCurrencySelector)
  const view = usePnlViewModel({
    namespace: 'pnl.portfolio',
    pnlData: usePortfolioPnL(accounts, useCountervaluesState(), to),
    accountsCount: accounts.length,
    buildCards: buildPortfolioPnlCards,
  })
  return <Cards {...view} />
}

/** A click on the first card opens the dialog. */
export const Asset = () => (
  <GalleryWallet>
    <AssetCards />
  </GalleryWallet>
)

function AssetCards() {
  const [accounts] = useAppSelector(state => accountsSelector(state))
    .slice(2)
    .map(one => [one])
  const to = useAppSelector(counterValueCurrencySelector)
  const pnl = useAssetPnL(accounts ?? [], useCountervaluesState(), to)
  const view = usePnlViewModel({
    namespace: 'pnl.asset',
    pnlData: pnl,
    accountsCount: 1,
    secondaryCard: {
      id: 'averageEntryPrice',
      titleKey: 'pnl.asset.entry.title',
      tooltipKey: 'pnl.asset.entry.tooltip',
      value: pnl?.averageEntryPrice ?? new BigNumber(0),
    },
  })
  return <Cards {...view} />
}

const Cards = ({ items, dialog, detail }: ReturnType<typeof usePnlViewModel>) => (
  <div className="flex gap-16">
    {items.map(card => (
      <PnlCard key={card.id} {...card} />
    ))}
    <PnlDetailDialog {...detail} open={dialog.isOpen} onOpenChange={dialog.onOpenChange} />
  </div>
)

import { useDeferredValue } from 'react'
import { useCountervaluesState } from '#core/countervalues/use-countervalues.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { SubheaderRow, SubheaderTitle } from '#design/norva/surfaces/headers/subheader.tsx'
import { PnlCard } from '#renderer/screens/asset/pnl/pnl-card.tsx'
import { buildPortfolioPnlCards } from '#renderer/screens/asset/pnl/pnl-cards.ts'
import { PnlDetailDialog } from '#renderer/screens/asset/pnl/pnl-detail-dialog.tsx'
import { usePortfolioPnL } from '#renderer/screens/asset/pnl/use-pnl.ts'
import { usePnlViewModel } from '#renderer/screens/asset/pnl/use-pnl-view-model.ts'
import { shallowAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** What the user has gained or lost on everything. */
export function AnalyticsPnlSection() {
  const { t } = useTranslation()
  // This reads the whole history: the rest of the page need not wait.
  const accounts = useDeferredValue(useAppSelector(shallowAccountsSelector))
  const to = useAppSelector(counterValueCurrencySelector)
  const pnlData = usePortfolioPnL(accounts, useCountervaluesState(), to)
  const { shouldDisplayPnl, items, dialog, detail } = usePnlViewModel({
    namespace: 'pnl.portfolio',
    pnlData,
    accountsCount: accounts.length,
    buildCards: buildPortfolioPnlCards,
  })
  if (!shouldDisplayPnl) return null
  return (
    <section className="flex flex-col gap-12">
      <SubheaderRow className="justify-between">
        <SubheaderTitle>{t('analytics.pnl.title')}</SubheaderTitle>
        <Link appearance="accent" size="md" underline={false} onClick={dialog.onOpen}>
          {t('pnl.portfolio.detail')}
        </Link>
      </SubheaderRow>
      <div className="flex gap-16">
        {items.map(card => (
          <PnlCard key={card.id} {...card} />
        ))}
      </div>
      <PnlDetailDialog open={dialog.isOpen} onOpenChange={dialog.onOpenChange} {...detail} />
    </section>
  )
}

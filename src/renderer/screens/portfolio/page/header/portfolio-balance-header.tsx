import { useTranslation } from '#core/display/use-translation.ts'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { DEVICE_SETUP } from '#renderer/shell/routes/device-pages.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { hasAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { hasCompletedOnboardingSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { DiscreetModeSwitch } from './discreet-mode-switch.tsx'
import { NoAccountState, NoDeviceState } from './header-invitations.tsx'
import { PortfolioBalance } from './portfolio-balance.tsx'
import { SyncStatus } from './sync-status.tsx'
import { usePortfolioBalanceHeader } from './use-portfolio-balance-header.ts'

export function PortfolioBalanceHeader() {
  const isOnboarded = useAppSelector(hasCompletedOnboardingSelector)
  const hasAccounts = useAppSelector(hasAccountsSelector)
  // Where there is no onboarding, nobody can complete it.
  const canSetUp = useWayTo(DEVICE_SETUP) !== undefined
  if (!isOnboarded && canSetUp) return <NoDeviceState />
  return hasAccounts ? <BalanceState /> : <NoAccountState />
}

/** How much, what has changed, and whether that holds. */
function BalanceState() {
  const { t } = useTranslation()
  const balance = usePortfolioBalanceHeader()
  return (
    <div className="flex flex-col gap-16">
      <PageHeader
        title={t('portfolio.title')}
        trailing={
          <>
            <SyncStatus {...balance.sync} />
            <DiscreetModeSwitch />
          </>
        }
      />
      <PortfolioBalance {...balance} />
    </div>
  )
}

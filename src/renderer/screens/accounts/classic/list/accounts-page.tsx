import { useEffect } from 'react'
import { Navigate, useNavigate } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { WalletSyncEntryPointView } from '#design/older/choices/wallet-sync-entry-point-view.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { useOpenAssetFlow } from '#renderer/screens/asset-picker/opening/use-open-asset-flow.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import {
  useAccountsOrderRefresh,
  useAccountsSortComparator,
  useSortedFlatAccounts,
} from '#renderer/shell/store/accounts/account-order.ts'
import {
  accountsSelector,
  starredAccountsSelector,
} from '#renderer/shell/store/accounts/account-selectors.ts'
import {
  accountsModeSelector,
  timeRangeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AccountsList } from './accounts-list.tsx'

export default function AccountsPage() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const mode = useAppSelector(accountsModeSelector)
  const range = useAppSelector(timeRangeSelector)
  const topLevelAccounts = useAppSelector(accountsSelector)
  const flatAccounts = useSortedFlatAccounts({ enforceHideEmptySubAccounts: true })
  const starredAccounts = useAppSelector(starredAccountsSelector)
  const hasSyncEntry = useFeature('zvwTalisoSyncOptimisation').enabled
  const { openAssetFlow } = useOpenAssetFlow(addAccount, 'Accounts')
  const accounts = mode === 'card' ? flatAccounts : topLevelAccounts

  const refreshOrder = useAccountsOrderRefresh()
  const order = useAccountsSortComparator()
  // Prices come in after the accounts.
  // biome-ignore lint/correctness/useExhaustiveDependencies: it sorts by that order
  useEffect(refreshOrder, [refreshOrder, order])

  if (accounts.length === 0) return <Navigate replace to="/" />

  function openAccount(account: AccountLike, parentAccount: Account | undefined) {
    setCurrentRouteName('accounts page')
    void navigate(getAccountUrl(account.id, parentAccount?.id))
  }
  return (
    <Box gap={20}>
      <TrackPage
        category="Accounts"
        accountsLength={accounts.length}
        starredAccountsLength={starredAccounts.length}
        mode={mode}
      />
      <PageHeader
        title={t('accounts.title')}
        trailing={
          <ActionButton size="sm" icon={Plus} onClick={() => openAssetFlow()}>
            {t('cryptoAddresses.tableActions.addAccount')}
          </ActionButton>
        }
      />
      {hasSyncEntry && <WalletSyncEntryPointView entryPoint="accounts" />}
      <AccountsList accounts={accounts} range={range} mode={mode} onAccountClick={openAccount} />
    </Box>
  )
}

const addAccount = { location: 'add_account' }

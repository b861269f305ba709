import { Navigate } from 'react-router'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import type { Account } from '#core/model/account.ts'
import { SyncShownAccount } from '#core/sync/sync-components.tsx'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { type RouteAccount, useAccountFromRoute } from '#renderer/shell/routes/account-route.ts'
import { getAccountsEntryRoute } from '#renderer/shell/routes/side-bar-routes.ts'
import { CurrencyCustomBanner } from '../banners/currency-custom-banner.tsx'
import { CurrencyStatusBanners } from '../banners/currency-status-banners.tsx'
import { AccountAssetsSection } from './account-assets-section.tsx'
import { AccountDetailHeader } from './account-detail-header.tsx'
import { AccountFamilySection } from './account-family-section.tsx'
import { AccountSyncBanner } from './account-sync-banner.tsx'
import { AccountTransactionsSection } from './account-transactions-section.tsx'
import { AccountDetailHero } from './hero/account-detail-hero.tsx'

/** The page of an account with all that it holds. A token account leads to its parent. */
export function AccountDetailPage() {
  const { shouldDisplayAssetSection } = useWallet40Flags('desktop')
  const found = useAccountFromRoute()
  const { account } = found
  if (account?.type !== 'Account')
    return <Navigate replace to={getRedirectTarget(found, shouldDisplayAssetSection)} />
  return (
    <>
      <TrackPage
        category="Account"
        currency={account.currency.id}
        operationsLength={account.operations.length}
      />
      <SyncShownAccount accountId={account.id} />
      <AccountDetailBody key={account.id} account={account} />
    </>
  )
}

function getRedirectTarget({ mainAccount }: RouteAccount, hasAssetSection: boolean): string {
  return mainAccount ? getAccountUrl(mainAccount.id) : getAccountsEntryRoute(hasAssetSection)
}

const AccountDetailBody = ({ account }: { account: Account }) => (
  <div className="flex flex-col gap-40">
    <AccountDetailHeader account={account} />
    <div className="flex flex-col gap-12 empty:hidden">
      <AccountSyncBanner accountId={account.id} />
      <CurrencyCustomBanner currency={account.currency} />
      <CurrencyStatusBanners currency={account.currency} />
    </div>
    <AccountDetailHero account={account} />
    <AccountAssetsSection account={account} />
    <AccountFamilySection account={account} />
    <AccountTransactionsSection account={account} />
  </div>
)

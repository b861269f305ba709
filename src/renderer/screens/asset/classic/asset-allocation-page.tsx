import { useMemo } from 'react'
import { Navigate, useParams } from 'react-router'
import { getAccountCurrency, getParentAccount } from '#core/accounts/account-parts.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { getContrastedCurrencyColor } from '#design/wallet/currency/contrasted-currency-color.ts'
import { useSortedFlatAccounts } from '#renderer/shell/store/accounts/account-order.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { timeRangeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useMaybeAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { RecentTransactionsSection } from '../lists/recent-transactions-section.tsx'
import { AssetBreadcrumb } from './asset-breadcrumb.tsx'
import { AssetTokenNotice } from './asset-token-notice.tsx'
import { AssetBalanceChart } from './chart/asset-balance-chart.tsx'
import { AccountDistribution } from './distribution/account-distribution.tsx'

const PAGE = 'Asset allocation'

/** One currency in the older layout. */
export function AssetAllocationPage() {
  const { t } = useTranslation()
  const { colors } = useTheme()
  const currencyId = useParams()['*'] ?? ''
  const everyAccount = useSortedFlatAccounts({ enforceHideEmptySubAccounts: true })
  const accounts = useMemo(
    () => everyAccount.filter(account => getAccountCurrency(account).id === currencyId),
    [everyAccount, currencyId],
  )
  const [account] = accounts
  const unit = useMaybeAccountUnit(account)
  const parent = useAppSelector(
    state => account && getParentAccount(account, accountsSelector(state)),
  )
  const range = useAppSelector(timeRangeSelector)
  if (!account || !unit) return <Navigate replace to="/" />

  const currency = getAccountCurrency(account)
  return (
    <div className="flex flex-col gap-32">
      <TrackPage category="Portfolio" name={PAGE} currencyName={currency.name} />
      <AssetBreadcrumb />
      <AssetTokenNotice account={account} parentAccount={parent} />
      <AssetBalanceChart
        key={currency.id}
        accounts={accounts}
        account={account}
        currency={currency}
        unit={unit}
        range={range}
        chartColor={getContrastedCurrencyColor(currency, colors.background.card)}
      />
      <AccountDistribution accounts={accounts} />
      <RecentTransactionsSection
        title={t('dashboard.recentActivity')}
        accountIds={accounts.map(({ id }) => id)}
        trackingPage={PAGE}
        trackingCurrencyId={currency.id}
        backPath={`/asset/${encodeURIComponent(currency.id)}`}
      />
    </div>
  )
}

import { useMemo } from 'react'
import { useNavigate } from 'react-router'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import type { Account } from '#core/model/account.ts'
import { DataTable, DataTableRoot } from '#design/norva/data-tables/data-table.tsx'
import { AssetSectionHeader } from '#renderer/screens/asset/asset-section-header.tsx'
import type { AssetEntry, AssetRow } from '#renderer/screens/asset/lists/asset-entry.ts'
import { useAssetTable } from '#renderer/screens/asset/lists/use-asset-table.tsx'
import { useAssetTrends } from '#renderer/screens/asset/lists/use-asset-trends.ts'
import { getAssetOrMarketPath } from '#renderer/shell/routes/asset-paths.ts'
import {
  blacklistedTokenIdsSelector,
  counterValueCurrencySelector,
  hideEmptyTokenAccountsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { listShownHoldings } from '../account-value.ts'

/** The account's own coin and its tokens, the most valuable first. */
export function AccountAssetsSection({ account }: { account: Account }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { shouldDisplayAggregatedAssets } = useWallet40Flags('desktop')
  const table = useAssetTable(useAccountAssets(account), { showPriceColumn: false })
  return (
    <section className="flex flex-col gap-12">
      <AssetSectionHeader title={t('accountDetail.assets.title')} />
      <DataTableRoot
        table={table}
        appearance="plain"
        stickyHeader={false}
        onRowClick={({ original: { currency } }) =>
          void navigate(getAssetOrMarketPath(currency.id, shouldDisplayAggregatedAssets))
        }
      >
        <DataTable />
      </DataTableRoot>
    </section>
  )
}

function useAccountAssets(account: Account): AssetRow[] {
  const entries = useAccountAssetEntries(account)
  const trends = useAssetTrends(entries, 'day')
  return useMemo(
    () => entries.map(entry => ({ ...entry, trend: trends.get(entry.currency.id) ?? null })),
    [entries, trends],
  )
}

function useAccountAssetEntries(account: Account): AssetEntry[] {
  const hiddenTokenIds = useAppSelector(blacklistedTokenIdsSelector)
  const hidesEmpty = useAppSelector(hideEmptyTokenAccountsSelector)
  const calculate = useCalculateCountervalueCallback({
    to: useAppSelector(counterValueCurrencySelector),
  })
  return useMemo(() => {
    const holdings = listShownHoldings(account, hiddenTokenIds)
      .filter(holding => holding === account || !hidesEmpty || !holding.balance.isZero())
      .map(holding => {
        const currency = getAccountCurrency(holding)
        return { holding, currency, value: Number(calculate(currency, holding.balance) ?? 0) }
      })
      .sort((a, b) => b.value - a.value)
    const total = holdings.reduce((sum, { value }) => sum + value, 0)
    return holdings.map(({ holding, currency, value }) => ({
      currency,
      balance: holding.balance.toNumber(),
      value,
      distribution: total === 0 ? 0 : value / total,
      accounts: [holding],
      isPlaceholder: false,
    }))
  }, [account, hiddenTokenIds, hidesEmpty, calculate])
}

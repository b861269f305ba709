import { DataTable, DataTableRoot } from '#design/norva/data-tables/data-table.tsx'
import { GalleryWallet } from '#renderer/screens/balance/gallery-wallet.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AssetRow } from './asset-entry.ts'
import { RecentTransactionsSection } from './recent-transactions-section.tsx'
import { useAssetTable } from './use-asset-table.tsx'
import { useAssetTrends } from './use-asset-trends.ts'
import { useCategorizedAssets } from './use-categorized-assets.ts'

export const Assets = () => (
  <GalleryWallet>
    <AssetList />
  </GalleryWallet>
)

function AssetList() {
  const { cryptos } = useCategorizedAssets().categorizedAssets
  const trends = useAssetTrends(cryptos, 'day')
  const rows = cryptos.map(
    (row): AssetRow => ({ ...row, trend: trends.get(row.currency.id) ?? null }),
  )
  return (
    <DataTableRoot table={useAssetTable(rows)} appearance="plain" onRowClick={() => {}}>
      <DataTable />
    </DataTableRoot>
  )
}

export const RecentTransactions = () => (
  <GalleryWallet>
    <Transactions />
  </GalleryWallet>
)

const Transactions = () => (
  <RecentTransactionsSection
    title="Transactions"
    accountIds={useAppSelector(accountsSelector).map(({ id }) => id)}
    trackingPage="Gallery"
    trackingCurrencyId="ethereum"
    backPath="/"
  />
)

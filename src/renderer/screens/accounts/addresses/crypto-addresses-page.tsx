import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { SearchInput } from '#design/norva/controls/search-input.tsx'
import { Plus, Search, Wallet } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import {
  TableActionBar,
  TableActionBarLeading,
  TableActionBarTrailing,
} from '#design/norva/tables/table-action-bar.tsx'
import { WalletSyncEntryPointView } from '#design/older/choices/wallet-sync-entry-point-view.tsx'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { AddressTable } from './address-table.tsx'
import {
  ACCOUNTS_PAGE_NAME,
  type CryptoAddressesViewModel,
  useCryptoAddressesPage,
} from './use-crypto-addresses-page.ts'

export default function CryptoAddressesPage() {
  return <CryptoAddressesView viewModel={useCryptoAddressesPage()} />
}

export function CryptoAddressesView({ viewModel }: { viewModel: CryptoAddressesViewModel }) {
  const { t } = useTranslation()
  const { rows, searchValue, emptyTableMessage } = viewModel
  const searchLabel = t('cryptoAddresses.tableActions.searchAddress')
  return (
    <div className="flex h-full flex-col">
      <TrackPage category={ACCOUNTS_PAGE_NAME} source={ACCOUNTS_PAGE_NAME} />
      <PageHeader
        title={t('cryptoAddresses.title')}
        onBack={viewModel.showBackButton ? viewModel.navigateBack : undefined}
      />
      <TableActionBar>
        <TableActionBarLeading className="max-w-400 grow">
          <SearchInput
            value={searchValue}
            placeholder={searchLabel}
            aria-label={searchLabel}
            onChange={event => viewModel.setSearchValue(event.target.value)}
          />
        </TableActionBarLeading>
        <TableActionBarTrailing>
          <ActionButton size="sm" icon={Plus} onClick={viewModel.onAddAddressClick}>
            {t('cryptoAddresses.tableActions.addAccount')}
          </ActionButton>
        </TableActionBarTrailing>
      </TableActionBar>
      <div className="pb-12 empty:hidden">
        <WalletSyncEntryPointView entryPoint="accounts" variant="v4" />
      </div>
      {rows.length === 0 ? (
        <div className="flex grow flex-col items-center justify-center gap-16 text-center">
          <Spot icon={searchValue.trim() ? Search : Wallet} appearance="muted" size={72} />
          <p className="max-w-400 body-2 text-balance text-muted">{emptyTableMessage}</p>
        </div>
      ) : (
        <AddressTable
          rows={rows}
          lookupParentAccount={viewModel.lookupParentAccount}
          onAccountClick={viewModel.onAccountClick}
        />
      )}
    </div>
  )
}

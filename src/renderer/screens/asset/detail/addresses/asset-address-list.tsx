import { useCallback, useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { isCurrencyEnabled } from '#core/coin-modules/supported-currencies.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { MarketEntryPoint } from '#renderer/screens/asset-picker/opening/market-entry-point.ts'
import { useOpenAssetFlow } from '#renderer/screens/asset-picker/opening/use-open-asset-flow.ts'
import { ASSET_PAGE } from '#renderer/screens/market/market-data/asset-page-name.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { accountSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { AssetSectionHeader } from '../../asset-section-header.tsx'
import { useAssetHiding } from '../header/use-asset-hiding.ts'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'
import { AllAddressesDialog } from './all-addresses-dialog.tsx'
import { AssetAddressRow } from './asset-address-row.tsx'

/** Rows that stand on the page itself, two beside each other. */
const SHOWN = 4

/** The accounts that hold the asset, and the way to one more. */
export function AssetAddressList({ asset }: { asset: AssetDetail }) {
  const { t } = useTranslation()
  const { distributionItem, talisoCurrency, isDistributionLoading, marketData } = asset
  const [isDialogOpen, setDialogOpen] = useState(false)
  const accounts = useLargestFirst(distributionItem?.accounts)
  const lookupParentAccount = useAccountLookup()
  const openAccount = useOpenAccount()
  const { isHidden } = useAssetHiding(asset)
  const { openAddAccountFlow } = useOpenAssetFlow(
    { location: MarketEntryPoint.ADD_ACCOUNT },
    ASSET_PAGE,
  )

  const isWaiting = !talisoCurrency && (isDistributionLoading || marketData.isLoading)
  if (isWaiting) return <AddressListPlaceholder />
  const canAdd = talisoCurrency !== undefined && canHoldAccounts(talisoCurrency)
  // A sync takes a hidden token out of its accounts, though they still hold it.
  if (accounts.length === 0 && (isHidden || !canAdd)) return null
  return (
    <section className="flex flex-col gap-12">
      <AssetSectionHeader
        title={t('assetDetails.addresses.title')}
        count={accounts.length}
        onSeeAll={accounts.length > SHOWN ? () => setDialogOpen(true) : undefined}
        action={
          canAdd
            ? {
                label: t('assetDetails.addresses.add'),
                onClick: () => openAddAccountFlow(talisoCurrency),
              }
            : undefined
        }
      />
      {accounts.length === 0 && (
        <p className="rounded-md bg-surface px-12 py-20 body-2 text-muted">
          {t('assetDetails.addresses.none', { ticker: asset.displayTicker })}
        </p>
      )}
      <div className="grid grid-cols-2 gap-8">
        {accounts.slice(0, SHOWN).map(account => (
          <AssetAddressRow
            key={account.id}
            account={account}
            lookupParentAccount={lookupParentAccount}
            onClick={openAccount}
          />
        ))}
      </div>
      <AllAddressesDialog
        isOpen={isDialogOpen}
        onClose={() => setDialogOpen(false)}
        accounts={accounts}
        lookupParentAccount={lookupParentAccount}
        onAccountClick={(account, parent) => {
          setDialogOpen(false)
          openAccount(account, parent)
        }}
      />
    </section>
  )
}

const AddressListPlaceholder = () => (
  <div className="flex flex-col gap-12" aria-busy="true">
    <div className="flex justify-between">
      <Skeleton className="h-12 w-40 rounded-full" />
      <Skeleton className="h-12 w-24 rounded-full" />
    </div>
    <Skeleton className="h-56 w-full" />
  </div>
)

function canHoldAccounts(currency: CryptoOrTokenCurrency): boolean {
  const network =
    currency.type === 'TokenCurrency' ? findCryptoCurrencyById(currency.parentCurrencyId) : currency
  return network !== undefined && isCurrencyEnabled(network)
}

/** Networks count the same asset with different decimals. */
function useLargestFirst(accounts: readonly AccountLike[] = noAccounts): AccountLike[] {
  return useMemo(() => {
    const coins = (account: AccountLike) =>
      account.balance.shiftedBy(-(getAccountCurrency(account).units[0]?.magnitude ?? 0)).toNumber()
    return accounts.toSorted((a, b) => coins(b) - coins(a))
  }, [accounts])
}
const noAccounts: AccountLike[] = []

function useAccountLookup() {
  const { getState } = useAppStore()
  return useCallback((id: string) => accountSelector(getState(), id), [getState])
}

function useOpenAccount() {
  const navigate = useNavigate()
  return (account: AccountLike, parent?: Account) =>
    void navigate(getAccountUrl(account.id, parent?.id))
}

import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { LottieLoaderBackground } from '#design/older/utility-layout/lottie-loader-background.tsx'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { ScrollableListContainer } from '../frame/scrollable-list-container.tsx'
import { FormattedAddAccountRow } from '../rows/add-account-row.tsx'
import { useScannedAccountRowModel } from '../rows/row-model.ts'
import { ADD_ACCOUNT_PAGES } from '../tracking/add-account-events.ts'
import { AddAccountPageTracker } from '../tracking/add-account-telemetry.tsx'
import { CreateNewAccountSection } from './create-new-account-section.tsx'
import { ScanAccountsFooter } from './scan-accounts-footer.tsx'
import { ScanAccountsList } from './scan-accounts-list.tsx'
import { toShownFailure } from './scan-failure.ts'
import { type ScanInput, type ScanViewModel, useScanViewModel } from './use-scan-view-model.ts'

/** Looks for the accounts of the device and lets the user choose among them. */
export const AddAccountScanStep = (input: ScanInput) => <ScanView {...useScanViewModel(input)} />

export function ScanView(view: ScanViewModel) {
  const { scanning, error, retry, importable, creatable, selectedIds } = view
  const FamilyFooter = getFamilyUiModule(getCurrencyFamily(view.currency))?.ScanFooter
  if (error) {
    return (
      <div className="flex grow flex-col items-center justify-center pb-40">
        <ErrorDisplay error={toShownFailure(error)} onRetry={retry} withExportLogs />
      </div>
    )
  }
  return (
    <>
      <AddAccountPageTracker
        page={
          scanning
            ? ADD_ACCOUNT_PAGES.LOOKING_FOR_ACCOUNTS
            : ADD_ACCOUNT_PAGES.SELECT_ACCOUNT_TO_ADD
        }
      />
      {scanning && (
        <div
          className="absolute inset-0 -z-10"
          style={{ maskImage: 'linear-gradient(transparent, black 80%)' }}
        >
          <LottieLoaderBackground />
        </div>
      )}
      <ScrollableListContainer>
        <FoundAccounts {...view} />
      </ScrollableListContainer>
      <div className="shrink-0 px-8 pb-40">
        <ScanAccountsFooter
          importableAccounts={importable}
          scanning={scanning}
          selectedIds={selectedIds}
          handleConfirm={view.addSelected}
          stopSubscription={view.stop}
        />
        {!scanning && FamilyFooter && (
          <FamilyFooter
            accounts={[...importable, ...creatable].filter(({ id }) => selectedIds.includes(id))}
            onAdd={view.addSelected}
          />
        )}
      </div>
    </>
  )
}

function FoundAccounts(view: ScanViewModel) {
  const { currency, scanning, importable, creatable, imported, selectedIds, selectExisting } = view
  const { alreadyEmptyAccount, newAccountSchemes } = view
  const { t } = useTranslation()
  const describe = useScannedAccountRowModel(currency)
  const renderChoice = (account: Account) => (
    <FormattedAddAccountRow
      key={account.id}
      account={describe(account)}
      trailing="checkbox"
      checked={selectedIds.includes(account.id)}
      onClick={() => view.toggleAccount(account)}
    />
  )
  // On some networks, an account is opened elsewhere before the wallet can find it.
  const canBeNew = creatable.length > 0 || !!alreadyEmptyAccount || newAccountSchemes.length > 1
  return (
    <div className="flex flex-col gap-24">
      <ScanAccountsList
        importableAccounts={importable}
        scanning={scanning}
        selectedIds={selectedIds}
        handleSelectAll={view.selectAll}
        handleDeselectAll={view.deselectAll}
        renderAccount={renderChoice}
      />
      {!scanning && canBeNew && (
        <CreateNewAccountSection
          currency={currency}
          newAccountSchemes={newAccountSchemes}
          creatableAccounts={creatable}
          showAllCreatedAccounts={view.showAllCreatedAccounts}
          toggleShowAllCreatedAccounts={view.toggleShowAllCreatedAccounts}
          renderAccount={renderChoice}
          emptyText={
            alreadyEmptyAccount &&
            t('modularAssetDrawer.addAccounts.noNewAccount', { currency: currency.name })
          }
        />
      )}
      {imported.length > 0 && (
        <section className="flex flex-col gap-8">
          <h3 className="px-8 body-2-semi-bold text-muted">
            {t('modularAssetDrawer.addAccounts.alreadyAdded')}
          </h3>
          <div>
            {imported.map(account => (
              <FormattedAddAccountRow
                key={account.id}
                account={describe(account)}
                {...(selectExisting && {
                  trailing: 'arrow',
                  onClick: () => selectExisting(account),
                })}
              />
            ))}
          </div>
        </section>
      )}
    </div>
  )
}

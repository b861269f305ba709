import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Pause } from '#design/norva/icons/icon-set.tsx'
import { ADD_ACCOUNT_PAGES } from '../tracking/add-account-events.ts'
import { trackAddAccountButton } from '../tracking/add-account-telemetry.tsx'

type Props = {
  importableAccounts: Account[]
  scanning: boolean
  selectedIds: string[]
  handleConfirm(): void
  stopSubscription(): void
}

/** Somebody may have paid a little to one address after the other: then the search never ends. */
const MANY_ACCOUNTS = 20

export function ScanAccountsFooter(props: Props) {
  const { importableAccounts, scanning, selectedIds, handleConfirm, stopSubscription } = props
  const { t } = useTranslation()

  function stop() {
    trackAddAccountButton('Stop scanning', ADD_ACCOUNT_PAGES.LOOKING_FOR_ACCOUNTS)
    stopSubscription()
  }

  if (!scanning) {
    return (
      <ActionButton
        size="lg"
        isFull
        disabled={selectedIds.length === 0}
        onClick={() => handleConfirm()}
      >
        {t('modularAssetDrawer.addAccounts.cta.confirm', { count: selectedIds.length })}
      </ActionButton>
    )
  }
  return (
    importableAccounts.length > 0 && (
      <>
        {importableAccounts.length >= MANY_ACCOUNTS && (
          <p role="status" className="mb-16 text-center body-2 text-balance text-base">
            {t('modularAssetDrawer.scanAccounts.many', { count: importableAccounts.length })}
          </p>
        )}
        <ActionButton size="lg" isFull icon={Pause} onClick={stop}>
          {t('modularAssetDrawer.scanAccounts.cta.stopScanning')}
        </ActionButton>
      </>
    )
  )
}

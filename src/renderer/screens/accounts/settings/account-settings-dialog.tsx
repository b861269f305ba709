import { useState } from 'react'
import { getStoredAccountName, MAX_ACCOUNT_NAME_LENGTH } from '#core/accounts/account-name.ts'
import { getAddressExplorerUrl, getDefaultExplorerView } from '#core/currencies/explorer-views.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { DialogStatusBackgroundProvider } from '#design/norva/status/dialog-status-background.tsx'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import type { AccountSettingsAdapter } from './account-settings-adapter.ts'
import { AccountSettingsMenu } from './account-settings-menu.tsx'
import { AdvancedLogsView } from './advanced-logs-view.tsx'
import { ChangeAccountNameForm } from './change-account-name-form.tsx'
import { RemoveAccountConfirmation } from './remove-account-confirmation.tsx'

type SettingsProps = { account: Account; adapter: AccountSettingsAdapter; onClose(): void }

/** Lets the user rename, examine and remove an account. */
export function AccountSettingsDialog({
  isOpen,
  ...settings
}: SettingsProps & { isOpen: boolean }) {
  return (
    <Dialog open={isOpen} onOpenChange={open => !open && settings.onClose()}>
      <DialogContent aria-describedby={undefined}>
        <DialogStatusBackgroundProvider>
          <AccountSettings {...settings} />
        </DialogStatusBackgroundProvider>
      </DialogContent>
    </Dialog>
  )
}

export type AccountSettingsStep = 'menu' | 'changeName' | 'advancedLogs' | 'remove'

/** It leaves with the dialog's content, so that each opening starts at the menu. */
function AccountSettings({ account, adapter, onClose }: SettingsProps) {
  const { t } = useTranslation()
  const [step, setStep] = useState<AccountSettingsStep>('menu')
  const accountName = adapter.getAccountName(account)
  const onBack = () => setStep('menu')

  switch (step) {
    case 'menu':
      return (
        <AccountSettingsMenu
          title={t('accountDetailSettings.title')}
          accountName={accountName}
          explorerUrl={getAddressExplorerUrl(
            getDefaultExplorerView(account.currency),
            account.freshAddress,
          )}
          onClose={onClose}
          onShowChangeName={() => setStep('changeName')}
          onShowAdvancedLogs={() => setStep('advancedLogs')}
          onShowRemove={() => setStep('remove')}
        />
      )
    case 'changeName':
      return (
        <ChangeAccountNameForm
          title={t('accountDetailSettings.changeName.title')}
          description={t('accountDetailSettings.changeName.description', {
            ticker: account.currency.ticker,
          })}
          accountName={accountName}
          nameMaxLength={MAX_ACCOUNT_NAME_LENGTH}
          isNameEditDisabled={adapter.isNameEditDisabled}
          onBack={onBack}
          onClose={onClose}
          onConfirmName={name => {
            adapter.renameAccount(account, getStoredAccountName(account, name))
            onClose()
          }}
        />
      )
    case 'advancedLogs':
      return (
        <AdvancedLogsView
          title={t('accountDetailSettings.advancedLogs.title')}
          advancedLogs={{
            ...account,
            locale: adapter.locale,
            derivationTag: adapter.getDerivationTag(account),
          }}
          onBack={onBack}
          onClose={onClose}
        />
      )
    case 'remove':
      return (
        <RemoveAccountConfirmation
          onClose={onClose}
          onConfirmRemove={() => {
            adapter.removeAccount(account)
            onClose()
          }}
        />
      )
  }
}

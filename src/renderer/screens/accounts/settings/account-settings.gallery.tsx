import { useState } from 'react'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { LinkingProvider } from '#core/browser/use-links.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { AccountSettingsDialog } from './account-settings-dialog.tsx'

const account = makeTestAccount('0x9858EfFD232B4033E47d90003D41EC34EcaEda94', {
  lastSyncDate: new Date(),
})

export function Settings() {
  const [isOpen, setOpen] = useState(false)
  const [name, setName] = useState('Savings')
  return (
    <LinkingProvider linking={{ openExternal: async () => undefined }}>
      <ActionButton appearance="gray" onClick={() => setOpen(true)}>
        {name}
      </ActionButton>
      <AccountSettingsDialog
        account={account}
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        adapter={{
          isNameEditDisabled: false,
          locale: 'en',
          getAccountName: () => name,
          getDerivationTag: () => 'legacy',
          renameAccount: (_, name) => setName(name),
          removeAccount: () => setName('Removed'),
        }}
      />
    </LinkingProvider>
  )
}

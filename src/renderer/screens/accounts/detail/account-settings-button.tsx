import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Settings } from '#design/norva/icons/icon-set.tsx'
import { AccountSettingsDialog } from '../settings/account-settings-dialog.tsx'
import { useDeferredAccountRemoval } from './use-deferred-account-removal.ts'

/** For the account's own page: removing the account leaves it. */
export function AccountSettingsButton({ account }: { account: Account }) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const adapter = useDeferredAccountRemoval()
  return (
    <>
      <IconButton
        tooltip
        tooltipPlacement="bottom"
        appearance="no-background"
        size="sm"
        icon={Settings}
        aria-label={t('accountDetail.header.settings')}
        onClick={() => setOpen(true)}
      />
      <AccountSettingsDialog
        account={account}
        adapter={adapter}
        isOpen={isOpen}
        onClose={() => setOpen(false)}
      />
    </>
  )
}

import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { PenEdit, Settings } from '#design/norva/icons/icon-set.tsx'
import { AccountRowActionButton } from './account-row-action-button.tsx'
import { useAddressRowActions } from './address-row-actions.ts'

export function AccountRowActionCell({ row }: { row: AccountLike }) {
  const { t } = useTranslation()
  const { isSyncing, hasAccountSettings, onOpenSettings, onEditName } = useAddressRowActions()
  return hasAccountSettings(row) ? (
    <AccountRowActionButton
      account={row}
      icon={Settings}
      ariaLabel={t('accountDetail.header.settings')}
      isSyncing={isSyncing}
      onAction={onOpenSettings}
    />
  ) : (
    <AccountRowActionButton
      account={row}
      icon={PenEdit}
      ariaLabel={t('cryptoAddresses.table.editName')}
      isSyncing={isSyncing}
      onAction={onEditName}
    />
  )
}

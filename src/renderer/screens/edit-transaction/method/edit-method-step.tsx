import { getFeesCurrency, getMainAccount } from '#core/accounts/account-parts.ts'
import { NetworkWait } from '#renderer/shell/loading/long-wait.tsx'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import type { EditPermissions, EditStepProps } from '../edit-flow.ts'
import { EditTypeSelector } from './edit-type-selector.tsx'
import { useEditTypeSelection } from './use-edit-type-selection.ts'

export function EditMethodStep(props: EditStepProps) {
  const { permissions } = props
  return permissions ? <Choice {...props} permissions={permissions} /> : <NetworkWait />
}

function Choice(props: EditStepProps & { permissions: EditPermissions }) {
  const { t, account, parentAccount, permissions, editType, setEditType, isApplying } = props
  const learnMoreUrl = getPageUrl('editTransaction')
  const selection = useEditTypeSelection({ ...permissions, setEditType, learnMoreUrl })
  if (!account) return null
  return (
    <EditTypeSelector
      {...permissions}
      {...selection}
      editType={editType}
      disabled={isApplying}
      ticker={getFeesCurrency(getMainAccount(account, parentAccount)).ticker}
      learnMoreLabel={learnMoreUrl && t('operation.edit.learnMore')}
      onSpeedupClick={selection.handleSpeedupClick}
      onCancelClick={selection.handleCancelClick}
      onLearnMoreClick={selection.handleLearnMoreClick}
    />
  )
}

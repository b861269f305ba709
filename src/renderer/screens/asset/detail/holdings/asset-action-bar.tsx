import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { accountActionIcons } from '#renderer/screens/account-actions/account-action-icons.ts'
import type { AccountActionId } from '#renderer/screens/account-actions/account-actions.ts'

export type AssetAction = {
  id: AccountActionId
  label: string
  isHighlighted?: boolean
  isDisabled?: boolean
  onClick(): void
}

export const AssetActionBar = ({ actions }: { actions: readonly AssetAction[] }) => (
  <div className="flex flex-wrap gap-8">
    {actions.map(({ id, label, isHighlighted, isDisabled, onClick }) => (
      <ActionButton
        key={id}
        size="sm"
        appearance={isHighlighted ? 'base' : 'transparent'}
        icon={accountActionIcons[id]}
        disabled={isDisabled}
        onClick={onClick}
      >
        {label}
      </ActionButton>
    ))}
  </div>
)

import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { ArrowDown, ArrowUp, Coins, Exchange, Minus, Plus } from '#design/norva/icons/icon-set.tsx'
import type { AssetActionId } from '../../../accounts/shared/asset-actions.ts'

const icons: Record<AssetActionId, Icon> = {
  receive: ArrowDown,
  send: ArrowUp,
  buy: Plus,
  sell: Minus,
  swap: Exchange,
  earn: Coins,
}

export type AssetAction = {
  id: AssetActionId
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
        icon={icons[id]}
        disabled={isDisabled}
        onClick={onClick}
      >
        {label}
      </ActionButton>
    ))}
  </div>
)

import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { QuickAction } from './use-quick-actions.ts'

export const QuickActionsRow = ({ actions }: { actions: readonly QuickAction[] }) => (
  <div className="flex gap-8">
    {actions.map(({ id, label, active, disabled, onClick }) => (
      <ActionButton
        key={id}
        size="sm"
        appearance={active ? 'accent' : 'gray'}
        aria-pressed={active}
        disabled={disabled}
        className="min-w-0 flex-1 px-8"
        data-testid={`send-quick-actions-${id}`}
        onClick={onClick}
      >
        {label}
      </ActionButton>
    ))}
  </div>
)

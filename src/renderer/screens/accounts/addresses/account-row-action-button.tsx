import type { AccountLike } from '#core/model/account.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { SyncingTooltip } from './syncing-tooltip.tsx'

type Props<Subject extends AccountLike> = {
  account: Subject
  icon: Icon
  ariaLabel: string
  isSyncing: boolean
  onAction(account: Subject): void
}

export function AccountRowActionButton<Subject extends AccountLike>({
  account,
  icon,
  ariaLabel,
  isSyncing,
  onAction,
}: Props<Subject>) {
  return (
    // biome-ignore lint/a11y: it only keeps what happens in it from the row
    <span onClick={event => event.stopPropagation()}>
      <SyncingTooltip isSyncing={isSyncing} side="bottom">
        <IconButton
          appearance="no-background"
          size="xs"
          icon={icon}
          aria-label={ariaLabel}
          disabled={isSyncing}
          onClick={() => onAction(account)}
        />
      </SyncingTooltip>
    </span>
  )
}

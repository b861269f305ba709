import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { CheckmarkCircleFill, ClockFill, WarningFill } from '#design/norva/icons/icon-set.tsx'

type Status = 'active' | 'waiting' | 'inactive'

const looks: Record<Status, { icon: Icon; color: string }> = {
  active: { icon: CheckmarkCircleFill, color: 'text-success' },
  waiting: { icon: ClockFill, color: 'text-warning' },
  inactive: { icon: WarningFill, color: 'text-error' },
}

export type PositionStatusProps = {
  status: Status
  /** Says what that means. */
  tooltip: string
}

/** Whether a position earns rewards, as a sign that explains itself. */
export function PositionStatus({ status, tooltip }: PositionStatusProps) {
  const { icon: Icon, color } = looks[status]
  return (
    <KitTooltip>
      <KitTooltipTrigger>
        <button type="button" aria-label={tooltip} className={`flex rounded-full ${color}`}>
          <Icon size={20} />
        </button>
      </KitTooltipTrigger>
      <KitTooltipContent>{tooltip}</KitTooltipContent>
    </KitTooltip>
  )
}

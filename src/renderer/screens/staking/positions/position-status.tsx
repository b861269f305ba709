import { useTranslation } from '#core/display/use-translation.ts'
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
  /** Its validator earns nothing, whatever the chain says of the stake. */
  isIdle?: boolean | undefined
}

/** Whether a position earns rewards, as a sign that explains itself. */
export function PositionStatus({ status, isIdle, ...props }: PositionStatusProps) {
  const { t } = useTranslation()
  const isVain = isIdle && status === 'active'
  const { icon: Icon, color } = looks[isVain ? 'inactive' : status]
  const tooltip = isVain ? t('staking.status.idle') : props.tooltip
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

import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { useKitText } from '#design/norva/foundations/kit-text.ts'
import {
  ChevronRight,
  Information,
  TriangleDown,
  TriangleUp,
} from '#design/norva/icons/icon-set.tsx'
import { KitCard, KitCardHeader } from '#design/norva/lists/kit-card.tsx'
import { ListItemContent, ListItemTrailing } from '#design/norva/lists/row-parts.tsx'
import type { PnlCardRecord } from './pnl-cards.ts'

const trends = {
  up: { Icon: TriangleUp, color: 'text-success', spoken: 'positive' },
  down: { Icon: TriangleDown, color: 'text-error', spoken: 'negative' },
  neutral: { Icon: TriangleUp, color: 'text-disabled', spoken: 'neutral' },
}

export function PnlCard(card: PnlCardRecord) {
  const { title, value, trend, type } = card
  const { Icon, color, spoken } = trends[trend]
  const t = useKitText()
  return (
    <KitCard
      type={type === 'interactive' ? 'interactive' : 'info'}
      onClick={type === 'interactive' ? card.onClick : undefined}
    >
      <KitCardHeader>
        <ListItemContent>
          <div className="flex items-center gap-4 body-3 text-muted">
            <span className="truncate">{title}</span>
            {type === 'info' && <CardTooltip {...card} />}
          </div>
          <div
            className="flex min-w-0 items-center gap-4"
            {...(type !== 'info' && {
              role: 'img',
              'aria-label': t(`components.trend.${spoken}AriaLabel`, { value }),
            })}
          >
            {type !== 'info' && <Icon size={16} className={color} />}
            <span className="truncate body-2-semi-bold tabular-nums">{value}</span>
          </div>
        </ListItemContent>
        {type === 'interactive' && (
          <ListItemTrailing>
            <ChevronRight size={20} className="text-muted" />
          </ListItemTrailing>
        )}
      </KitCardHeader>
    </KitCard>
  )
}

type InfoCard = Extract<PnlCardRecord, { type: 'info' }>

const CardTooltip = ({ title, tooltipContent, onTooltipOpenChange }: InfoCard) => (
  <KitTooltip onOpenChange={onTooltipOpenChange}>
    <KitTooltipTrigger>
      <InteractiveIcon icon={Information} size={16} aria-label={title} />
    </KitTooltipTrigger>
    <KitTooltipContent>{tooltipContent}</KitTooltipContent>
  </KitTooltip>
)

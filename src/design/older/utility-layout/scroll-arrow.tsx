import { useTranslation } from 'react-i18next'
import { IconButton } from '../../norva/controls/icon-button.tsx'
import { cn } from '../../norva/foundations/class-names.ts'
import { ChevronLeft, ChevronRight } from '../../norva/icons/icon-set.tsx'

const directions = {
  left: {
    icon: ChevronLeft,
    label: 'common.scrollLeft',
    layer: 'left-0 pl-8',
    fade: 'left-0 bg-linear-to-r',
  },
  right: {
    icon: ChevronRight,
    label: 'common.scrollRight',
    layer: 'right-0 pr-8',
    fade: 'right-0 bg-linear-to-l',
  },
}

export type ScrollArrowProps = {
  direction: keyof typeof directions
  onClick(): void
  /** A text key. */
  ariaLabelKey?: string | undefined
  hideGradient?: boolean | undefined
}

/** Shows while the pointer is over the `group` around it, or while it has the focus. */
export function ScrollArrow({ direction, onClick, ariaLabelKey, hideGradient }: ScrollArrowProps) {
  const { t } = useTranslation()
  const { icon, label, layer, fade } = directions[direction]
  return (
    <div className={cn('absolute inset-y-0 z-10 flex items-center', layer)}>
      {!hideGradient && (
        <div
          aria-hidden="true"
          className={cn(
            'pointer-events-none absolute inset-y-0 w-48 from-gradient-100 to-gradient-0',
            fade,
          )}
        />
      )}
      <div className="relative opacity-0 transition-opacity group-hover:opacity-100 focus-within:opacity-100">
        <IconButton
          size="sm"
          appearance="gray"
          icon={icon}
          aria-label={t(ariaLabelKey ?? label)}
          onClick={() => onClick()}
        />
      </div>
    </div>
  )
}

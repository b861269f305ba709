import { type ReactNode, useId, useState } from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'
import { ChevronRight } from '#design/norva/icons/icon-set.tsx'
import { useTransitionPhase } from '#design/older/drawer/use-transition-phase.ts'

type Props = {
  header: ReactNode
  children?: ReactNode
  /** Milliseconds to open; it takes three times as long to close. */
  timing?: number
  chevronVisible?: boolean
  open?: boolean
  onOpen?(isOpen: boolean): void
}

/** A header that shows and hides what stands below it. */
export function Collapse(props: Props) {
  const { header, children, timing = 400, chevronVisible = true, open = false, onOpen } = props
  const [wanted, setWanted] = useState(open)
  const [isOpen, setOpen] = useState(open)
  if (open !== wanted) {
    setWanted(open)
    setOpen(open)
  }
  const phase = useTransitionPhase(isOpen, { enter: timing, exit: 3 * timing })
  const contentId = useId()

  function toggle() {
    setOpen(!isOpen)
    onOpen?.(!isOpen)
  }
  return (
    <div className="flex w-full flex-col">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={contentId}
        className="flex w-fit cursor-pointer items-center gap-8 rounded-xs outline-offset-2 outline-focus focus-visible:outline-2"
        onClick={toggle}
      >
        {chevronVisible && (
          <ChevronRight
            size={16}
            className={cn('transition-transform', isOpen && 'rotate-90')}
            style={{ transitionDuration: `${timing}ms` }}
          />
        )}
        {header}
      </button>
      <div
        id={contentId}
        className="grid transition-[grid-template-rows,opacity]"
        style={{
          gridTemplateRows: isOpen && phase !== 'exited' ? '1fr' : '0fr',
          opacity: isOpen ? 1 : 0,
          transitionDuration: `${isOpen ? timing : 3 * timing}ms`,
        }}
      >
        <div className="min-h-0 overflow-hidden">{phase !== 'exited' && children}</div>
      </div>
    </div>
  )
}

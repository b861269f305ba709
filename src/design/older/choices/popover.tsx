import { type KeyboardEvent, type ReactNode, useId, useState } from 'react'
import { styled } from 'styled-components'
import { useTransitionPhase } from '../drawer/use-transition-phase.ts'
import { focusOutline } from '../kit/elements/focus-outline.ts'
import { type AnchorPoint, PopoverContent, type PopoverPosition } from './popover-content.tsx'

export type PopoverProps = {
  /** The side of the anchor on which the panel stands. */
  position?: PopoverPosition | undefined
  /** The anchor; a click opens and closes the panel. */
  children?: ReactNode
  content?: ReactNode
}

const durations = { enter: 100, exit: 200 }

/** An explanation that opens on a click. It stays where it opened, even if the page scrolls. */
export function Popover({ position = 'top', children, content }: PopoverProps) {
  const [isOpen, setOpen] = useState(false)
  const [anchorPoint, setAnchorPoint] = useState<AnchorPoint>({ bottom: '0', left: 0 })
  const phase = useTransitionPhase(isOpen, durations)
  const contentId = useId()

  function closeByKey(event: KeyboardEvent) {
    if (event.key !== 'Escape' || !isOpen) return
    event.preventDefault() // the drawer around it stays open
    setOpen(false)
  }

  return (
    <>
      <Anchor
        type="button"
        data-popover
        aria-expanded={isOpen}
        aria-describedby={isOpen ? contentId : undefined}
        onClick={({ currentTarget }) => {
          if (!isOpen) setAnchorPoint(findAnchorPoint(currentTarget, position))
          setOpen(!isOpen)
        }}
        onBlur={() => setOpen(false)}
        onKeyDown={closeByKey}
      >
        {children}
      </Anchor>
      {phase !== 'exited' && (
        <PopoverContent id={contentId} position={position} anchorPoint={anchorPoint} phase={phase}>
          {content}
        </PopoverContent>
      )}
    </>
  )
}

const distance = 20

function findAnchorPoint(anchor: HTMLElement, position: PopoverPosition): AnchorPoint {
  const { top, right, bottom, left, width, height } = anchor.getBoundingClientRect()
  const above = (y: number) => `calc(100% - ${y}px)`
  const middle = { x: right - width / 2, y: top + height / 2 }
  const points: Record<PopoverPosition, AnchorPoint> = {
    top: { bottom: above(top - distance), left: middle.x },
    bottom: { bottom: above(bottom + distance), left: middle.x },
    right: { bottom: above(middle.y), left: right + distance },
    left: { bottom: above(middle.y), left: left - distance },
  }
  return points[position]
}

const Anchor = styled.button`
  padding: 0;
  border: none;
  border-radius: 4px;
  background: transparent;
  color: inherit;
  cursor: pointer;

  ${focusOutline}
`

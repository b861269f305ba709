import type { ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { styled } from 'styled-components'
import type { TransitionPhase } from '../drawer/use-transition-phase.ts'

export type PopoverPosition = 'top' | 'bottom' | 'left' | 'right'

/** Offsets from the edges of the window, as CSS and in pixels. */
export type AnchorPoint = { bottom: string; left: number }

export type PopoverContentProps = {
  id?: string | undefined
  position: PopoverPosition
  anchorPoint: AnchorPoint
  phase: TransitionPhase
  children?: ReactNode
}

/** The panel of a popover, over everything else. */
export function PopoverContent(props: PopoverContentProps) {
  const { id, position, anchorPoint, phase, children } = props
  if (!document.body) return null
  return createPortal(
    <Panel
      id={id}
      style={{
        ...anchorPoint,
        maxWidth: `min(400px, ${sides[position].room(anchorPoint.left)} - 8px)`,
      }}
      $position={position}
      $isShown={phase === 'entered'}
    >
      <Arrow $position={position} />
      <ScrollArea>{children}</ScrollArea>
    </Panel>,
    document.body,
  )
}
PopoverContent.displayName = 'PopoverContent'

type Side = {
  transform: string
  /** Closed, the panel is rolled up on the side of its anchor. */
  closed: string
  /** What the window has for its width, given the left offset. */
  room(left: number): string
  /** Where the arrow stands, and how far it turns from pointing down and left. */
  arrow: { place: string; turn: number }
}

const aroundMiddle = (left: number) => `2 * min(${left}px, 100vw - ${left}px)`

const sides: Record<PopoverPosition, Side> = {
  top: {
    transform: 'translate(-50%, 0)',
    closed: 'inset(100% 0 0 0)',
    room: aroundMiddle,
    arrow: { place: 'top: 100%; left: 50%;', turn: -45 },
  },
  bottom: {
    transform: 'translate(-50%, 100%)',
    closed: 'inset(0 0 100% 0)',
    room: aroundMiddle,
    arrow: { place: 'top: 0; left: 50%;', turn: 135 },
  },
  right: {
    transform: 'translate(0, 50%)',
    closed: 'inset(0 100% 0 0)',
    room: left => `100vw - ${left}px`,
    arrow: { place: 'top: 50%; left: 0;', turn: 45 },
  },
  left: {
    transform: 'translate(-100%, 50%)',
    closed: 'inset(0 0 0 100%)',
    room: left => `${left}px`,
    arrow: { place: 'top: 50%; left: 100%;', turn: -135 },
  },
}

const Panel = styled.div<{ $position: PopoverPosition; $isShown: boolean }>`
  position: fixed;
  z-index: 999;
  display: flex;
  box-sizing: border-box;
  width: max-content;
  max-height: 500px;
  padding: ${({ theme }) => theme.space[2]}px;
  border: 1px solid ${({ theme }) => theme.colors.neutral.c40};
  border-radius: 4px;
  background: ${({ theme }) => theme.colors.background.default};
  color: ${({ theme }) => theme.colors.neutral.c100};
  transform: ${({ $position }) => sides[$position].transform};
  transform-origin: center;
  opacity: ${({ $isShown }) => ($isShown ? 1 : 0)};
  clip-path: ${({ $isShown, $position }) =>
    $isShown ? 'inset(-10px -10px -10px -10px)' : sides[$position].closed};
  transition: all 200ms cubic-bezier(0.3, 1, 0.5, 0.8);
`

const arrowEdge = 10

const Arrow = styled.div<{ $position: PopoverPosition }>`
  position: absolute;
  ${({ $position }) => sides[$position].arrow.place}
  box-sizing: border-box;
  width: ${arrowEdge}px;
  height: ${arrowEdge}px;
  margin: ${-arrowEdge / 2}px;
  border: solid ${({ theme }) => theme.colors.neutral.c40};
  border-width: 0 0 1px 1px;
  background: inherit;
  transform: rotate(${({ $position }) => sides[$position].arrow.turn}deg);
`

const ScrollArea = styled.div`
  position: relative;
  width: 100%;
  ${({ theme }) => theme.overflow.yAuto}
`

import { type ReactNode, useEffect, useState } from 'react'
import { keyframes, styled } from 'styled-components'
import type { NavigationDirection } from '../../asset-picker/dialog/picker-steps.ts'

const MILLISECONDS = 300

type Props = {
  screenKey: string
  direction: NavigationDirection
  /** On its way out while the next one comes in. */
  isLeaving?: boolean
  children: ReactNode
}

/** One screen of a flow, in the same place as the others. */
export const AnimatedScreen = ({ screenKey, direction, isLeaving = false, children }: Props) => (
  <Panel
    data-testid={`modular-drawer-screen-${screenKey}`}
    className="scrollbar-none absolute inset-0 flex flex-col overflow-y-auto px-16"
    inert={isLeaving}
    $isLeaving={isLeaving}
    style={{ '--side': direction === 'FORWARD' ? '100px' : '-100px' } as object}
  >
    {children}
  </Panel>
)

/** The screen that still has to leave after another has taken its place. */
export function useLeavingScreen<Screen>(current: Screen): Screen | undefined {
  const [settled, settle] = useState(current)
  useEffect(() => {
    if (settled === current) return
    const timer = setTimeout(() => settle(() => current), MILLISECONDS)
    return () => clearTimeout(timer)
  }, [settled, current])
  return settled === current ? undefined : settled
}

const enter = keyframes`from { opacity: 0; transform: translateX(var(--side)); }`
const leave = keyframes`to { opacity: 0; transform: translateX(calc(-1 * var(--side))); }`

const Panel = styled.div<{ $isLeaving: boolean }>`
  animation: ${({ $isLeaving }) => ($isLeaving ? leave : enter)} ${MILLISECONDS}ms
    cubic-bezier(0.3, 0, 0.3, 1) both;

  @media (prefers-reduced-motion: reduce) {
    animation-duration: 1ms;
  }
`

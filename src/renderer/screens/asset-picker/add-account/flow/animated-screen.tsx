import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { keyframes, styled } from 'styled-components'
import type { NavigationDirection } from '../../dialog/picker-steps.ts'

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

/** The visit that still has to leave after another one has begun. */
export function useLeaving<Visit extends { visit: number }>(current: Visit): Visit | undefined {
  const [settled, settle] = useState(current)
  const latest = useEffectEvent(() => settle(current))
  useEffect(() => {
    if (settled.visit === current.visit) return
    const timer = setTimeout(latest, MILLISECONDS)
    return () => clearTimeout(timer)
  }, [settled.visit, current.visit])
  return settled.visit === current.visit ? undefined : settled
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

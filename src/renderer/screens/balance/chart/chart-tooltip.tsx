import { animated, useSpring } from '@react-spring/web'
import { type ReactNode, useEffect, useRef } from 'react'
import { styled } from 'styled-components'
import { getThemeColor, type ThemeColor } from '#design/older/kit/theme/style-properties.ts'
import type { HoveredPoint } from './use-balance-chart.ts'

const WIDTH = 150
const DISTANCE = 35

type Props = {
  /** Without it the tooltip is hidden. */
  caret: HoveredPoint | undefined
  color: ThemeColor
  children?: ReactNode
}

/** Follows the pointer from point to point. */
export function ChartTooltip({ caret, color, children }: Props) {
  const wasShown = useRef(false)
  const place = useSpring({
    x: caret ? caret.x - WIDTH / 2 : 0,
    y: caret ? caret.y - DISTANCE : 0,
    // It comes up where the pointer is, not where it was last.
    immediate: !wasShown.current,
  })
  useEffect(() => {
    wasShown.current = Boolean(caret)
  }, [caret])
  if (!caret) return null
  return (
    <>
      <Marker $color={color} style={{ left: caret.x, top: caret.y }} />
      <Place style={place}>
        <Panel>{children}</Panel>
      </Place>
    </>
  )
}

const Marker = styled.div<{ $color: ThemeColor }>`
  position: absolute;
  width: 10px;
  height: 10px;
  margin: -5px;
  border: 2px solid ${({ theme, $color }) => getThemeColor(theme, $color)};
  border-radius: 50%;
  background: ${({ theme }) => theme.colors.background.card};
  pointer-events: none;
`

const Place = styled(animated.div)`
  position: absolute;
  top: 0;
  left: 0;
  z-index: 1;
  width: ${WIDTH}px;
  pointer-events: none;
`

const Panel = styled.div`
  display: flex;
  flex-direction: column;
  align-items: center;
  padding: 8px 12px;
  border: 1px solid ${({ theme }) => theme.colors.neutral.c40};
  border-radius: 4px;
  background: ${({ theme }) => theme.colors.background.card};
  text-align: center;
  transform: translateY(-100%);
`

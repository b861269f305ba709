import { keyframes, styled } from 'styled-components'
import { darken, lighten } from '../../older/kit/theme/color-functions.ts'
import { useTheme } from '../../older/kit/theme/theme-providers.tsx'
import { Text } from '../../older/layout/text.tsx'

export type ProgressCircleProps = {
  /** In pixels. */
  size: number
  /** From 0 to 1. At 0 a short arc turns. */
  progress: number
  /** No percentage in the middle. */
  hideProgress?: boolean | undefined
}

const strokeWidth = 4

export function ProgressCircle({ size, progress, hideProgress, ...frame }: ProgressCircleProps) {
  const { theme, colors } = useTheme()
  const { wallet } = colors
  // Nearer to the page than the arc, which it must not outshine.
  const ground = theme === 'light' ? lighten(wallet, 0.2) : darken(wallet, 0.5)
  const radius = size / 2 - strokeWidth / 2
  const length = 2 * Math.PI * radius
  const percentage = Math.floor(progress * 100)
  const circle = { cx: size / 2, cy: size / 2, r: radius, fill: 'none', strokeWidth }
  return (
    <Frame {...frame} style={{ width: size, height: size }}>
      <svg aria-hidden width={size} height={size}>
        <circle {...circle} stroke={ground} />
        <Arc
          {...circle}
          $turns={progress === 0}
          stroke={wallet}
          strokeDasharray={`${length} ${length}`}
          strokeDashoffset={progress ? length * (1 - progress) : length * 0.9}
        />
      </svg>
      <Percentage ff="Inter|SemiBold" color="wallet" fontSize={4}>
        {percentage !== 0 && !hideProgress && `${percentage}%`}
      </Percentage>
    </Frame>
  )
}

const Frame = styled.div`
  position: relative;
  flex-shrink: 0;
`

const Percentage = styled(Text)`
  position: absolute;
  inset: 0;
  display: flex;
  align-items: center;
  justify-content: center;
  font-variant-numeric: tabular-nums;
`

const turn = keyframes`
  to { transform: rotate(270deg); }
`

/** An arc at rest starts at the top. */
const Arc = styled.circle<{ $turns: boolean }>`
  transform: rotate(-90deg);
  transform-origin: center;
  transition: stroke-dashoffset 0.35s;
  animation: ${({ $turns }) => $turns && turn} 1s linear infinite;
`

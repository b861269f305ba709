import { styled } from 'styled-components'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'

type Props = {
  height?: number
  backgroundColor?: string
  progressColor: string
  /** From 0 to 100. */
  progress: number
}

/** Slides to its length whenever that changes. */
export function AllocationBar({ height = 6, backgroundColor, progressColor, progress }: Props) {
  const { colors } = useTheme()
  return (
    <Track
      style={{ height, borderRadius: height, background: backgroundColor ?? colors.neutral.c40 }}
    >
      <Bar
        style={{
          height,
          borderRadius: height,
          background: progressColor,
          transform: `translateX(${progress - 100}%)`,
        }}
      />
    </Track>
  )
}

const Track = styled.div`
  flex: 1;
  min-width: 40px;
  overflow: hidden;
`

const Bar = styled.div`
  width: 100%;
  transition: transform 800ms ease-out;

  @media (prefers-reduced-motion: reduce) {
    transition: none;
  }
`

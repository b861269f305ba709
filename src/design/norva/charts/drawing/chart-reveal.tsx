import { type CSSProperties, createContext, type ReactNode, use, useId, useMemo } from 'react'
import type { ChartSeries, DrawingArea } from '../chart-context.ts'
import { chartLook } from '../chart-look.ts'

type ChartRevealState = { clipPathAttr: string; getPointRevealStyle(): CSSProperties }

export const ChartRevealContext = createContext<ChartRevealState | undefined>(undefined)

/** The clip that uncovers the plotted content; nothing outside a reveal. */
export const useRevealClipPath = () => use(ChartRevealContext)?.clipPathAttr

/** Keeps point markers hidden until the line has reached them; nothing outside a reveal. */
export function usePointRevealStyle() {
  const reveal = use(ChartRevealContext)
  return useMemo(() => reveal?.getPointRevealStyle(), [reveal])
}

export type ChartRevealProps = {
  children?: ReactNode
  drawingArea: DrawingArea
  series: readonly ChartSeries[]
  animate?: boolean
  transitions?: { enter?: { duration?: number; easing?: string } }
}

/** Uncovers its content from left to right, and again whenever a value changes. */
export function ChartReveal({
  children,
  drawingArea: { x, y, width, height },
  series,
  animate = true,
  transitions,
}: ChartRevealProps) {
  const id = useId()
  const clipId = `chart-clip-${id}`
  const styleId = id.replaceAll(':', '')
  const { duration = chartLook.reveal.durationInSeconds, easing = chartLook.reveal.easing } =
    transitions?.enter ?? {}

  const reveal = useMemo(
    (): ChartRevealState => ({
      clipPathAttr: `url(#${clipId})`,
      getPointRevealStyle() {
        const delay = Math.max(0, duration + chartLook.pointFadeInAfterClipInSeconds)
        const fade = `${chartLook.pointFadeDurationInSeconds}s ${easing} ${delay}s`
        return { animation: `reveal-fade-${styleId} ${fade} both` }
      },
    }),
    [clipId, styleId, duration, easing],
  )
  const values = useMemo(() => series.map(({ data }) => data.join(',')).join('|'), [series])
  if (!animate) return children

  return (
    <ChartRevealContext value={reveal}>
      <style>
        {`@keyframes reveal-clip-${styleId} { from { width: 0 } to { width: ${width}px } }
          @keyframes reveal-fade-${styleId} { from { opacity: 0 } to { opacity: 1 } }`}
      </style>
      <g key={values}>
        <clipPath id={clipId}>
          <rect
            x={x}
            y={y}
            height={height}
            style={{ animation: `reveal-clip-${styleId} ${duration}s ${easing} forwards` }}
          />
        </clipPath>
        {children}
      </g>
    </ChartRevealContext>
  )
}

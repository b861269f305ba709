import { useId } from 'react'
import { useCartesianChart } from '../chart-context.ts'
import { chartLook } from '../chart-look.ts'
import { useRevealClipPath } from './chart-reveal.tsx'
import { shimmerPulse } from './shimmer-pulse.ts'

const { colors, emptyState, strokeWidths } = chartLook

/** A grid and a grey line in place of data. */
export function ChartEmptyState({ loading = false }: { loading?: boolean }) {
  const { drawingArea } = useCartesianChart({
    consumerName: 'ChartEmptyState',
    contextRequired: true,
  })
  const clipPath = useRevealClipPath()
  const pulse = shimmerPulse(useId())
  const { x, y, width, height } = drawingArea
  if (width <= 0 || height <= 0) return null

  const scaleX = width / emptyState.placeholderViewWidth
  const scaleY = height / emptyState.placeholderViewHeight
  return (
    <>
      {emptyState.gridLineRatios.map(ratio => (
        <line
          key={ratio}
          x1={x}
          x2={x + width}
          y1={y + height * ratio}
          y2={y + height * ratio}
          stroke={colors.gridLine}
          strokeWidth={strokeWidths.hairline}
        />
      ))}
      {loading && <style>{pulse.keyframes}</style>}
      <g clipPath={clipPath}>
        <g style={loading ? { animation: pulse.animation } : undefined}>
          <path
            d={emptyState.placeholderLinePath}
            transform={`translate(${x}, ${y}) scale(${scaleX}, ${scaleY})`}
            vectorEffect="non-scaling-stroke"
            fill="none"
            stroke={colors.mutedLine}
            strokeWidth={strokeWidths.line}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
        </g>
      </g>
    </>
  )
}

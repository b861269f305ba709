import { useLayoutEffect } from 'react'
import { useCartesianChart } from '../chart-context.ts'
import { chartLook } from '../chart-look.ts'
import { useMagneticRegistry } from '../scrubber/magnetic-points.tsx'
import { getXPixelForIndex, getYPixelForIndex } from '../scrubber/scrubber-geometry.ts'
import { usePointRevealStyle } from './chart-reveal.tsx'

const tones = {
  success: { mark: 'var(--background-success-strong)', text: 'var(--text-success)' },
  error: { mark: 'var(--background-error-strong)', text: 'var(--text-error)' },
  muted: { mark: 'var(--background-muted-strong-hover)', text: 'var(--text-muted)' },
}

export type ChartPoint = {
  index: number
  tone?: keyof typeof tones
  label?: string
  labelPosition?: 'top' | 'bottom'
}

/** Marks values of a series; the scrubber jumps to a mark that it comes near. */
export function ChartPoints({
  seriesId,
  points,
}: {
  seriesId: string
  points: readonly ChartPoint[]
}) {
  return points.map(point => <MarkedPoint key={point.index} seriesId={seriesId} {...point} />)
}

function MarkedPoint({
  seriesId,
  index,
  tone = 'muted',
  label,
  labelPosition = 'top',
}: ChartPoint & { seriesId: string }) {
  const chart = useCartesianChart({ consumerName: 'ChartPoints', contextRequired: true })
  const { register, unregister } = useMagneticRegistry({
    consumerName: 'ChartPoints',
    contextRequired: true,
  })
  const style = usePointRevealStyle()
  useLayoutEffect(() => {
    register(index)
    return () => unregister(index)
  }, [register, unregister, index])

  const x = getXPixelForIndex(index, chart.getXScale, chart.getXAxisConfig())
  const y = getYPixelForIndex(index, chart.seriesMap.get(seriesId)?.data, chart.getYScale)
  if (x === undefined || y === undefined) return null

  const { marker, colors, label: labelLook } = chartLook
  const { drawingArea } = chart
  const isAbove = labelPosition === 'top'
  return (
    <g style={style}>
      <circle
        cx={x}
        cy={y}
        r={marker.radius}
        fill={tones[tone].mark}
        stroke={colors.page}
        strokeWidth={marker.ring}
      />
      {label && (
        <text
          x={x}
          y={isAbove ? y - marker.labelOffset : y + marker.labelOffset}
          textAnchor={chooseAnchor((x - drawingArea.x) / drawingArea.width)}
          dominantBaseline={isAbove ? 'auto' : 'hanging'}
          fill={tones[tone].text}
          fontSize={labelLook.labelSize}
          fontFamily={labelLook.family}
        >
          {label}
        </text>
      )}
    </g>
  )
}

/** Labels near an edge run towards the middle, so that they are not cut off. */
const chooseAnchor = (share: number) => (share < 0.1 ? 'start' : share > 0.9 ? 'end' : 'middle')

import { useId, useMemo } from 'react'
import { useCartesianChart } from '../chart-context.ts'
import { chartLook } from '../chart-look.ts'
import { useRevealClipPath } from './chart-reveal.tsx'
import { type CurveName, computeLinePoints, drawLinePaths } from './line-paths.ts'

export type LineProps = {
  seriesId: string
  stroke?: string
  /** Fills what lies under the line. */
  showArea?: boolean
  areaType?: 'gradient'
  curve?: CurveName
  connectNulls?: boolean
}

export function Line({ seriesId, showArea = false, ...own }: LineProps) {
  const chart = useCartesianChart({ consumerName: 'Line', contextRequired: true })
  const clipPath = useRevealClipPath()
  const gradient = useId()
  const series = chart.seriesMap.get(seriesId)
  const stroke = (own.stroke ?? series?.stroke) || chartLook.colors.stroke
  const curve = own.curve ?? series?.curve
  const connectNulls = own.connectNulls ?? series?.connectNulls
  const bottom = chart.drawingArea.y + chart.drawingArea.height

  const paths = useMemo(() => {
    const points = computeLinePoints({ data: series?.data ?? [], connectNulls }, chart)
    return drawLinePaths(points, curve, bottom)
  }, [series?.data, connectNulls, chart, curve, bottom])
  if (!paths) return null

  return (
    <g clipPath={clipPath}>
      {showArea && (
        <>
          <linearGradient id={gradient} x1="0" y1="0" x2="0" y2="1">
            <stop offset="0%" stopColor={stroke} stopOpacity={chartLook.areaGradientOpacity} />
            <stop offset="100%" stopColor={stroke} stopOpacity={0} />
          </linearGradient>
          <path d={paths.area} fill={`url(#${gradient})`} stroke="none" />
        </>
      )}
      <path
        d={paths.line}
        fill="none"
        stroke={stroke}
        strokeWidth={chartLook.strokeWidths.line}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </g>
  )
}

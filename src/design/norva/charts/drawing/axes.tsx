import type { SVGProps } from 'react'
import { useCartesianChart } from '../chart-context.ts'
import { chartLook } from '../chart-look.ts'
import type { AxisConfig, ChartScale } from '../scales.ts'
import { computeAxisTicks, type TickLabelFormatter } from './axis-ticks.ts'

type AxisLook<Position> = {
  position?: Position
  showGrid?: boolean
  gridLineStyle?: 'solid' | 'dashed'
  showLine?: boolean
  showTickMark?: boolean
  showLabels?: boolean
  /** Domain values that get a tick; left out, the axis chooses them. */
  ticks?: readonly number[]
  tickLabelFormatter?: TickLabelFormatter
}

export type XAxisProps = AxisLook<'top' | 'bottom'>
export type YAxisProps = AxisLook<'start' | 'end'>

const { axis, colors, label: labelLook, strokeWidths } = chartLook

export function XAxis({ position = 'bottom', ...look }: XAxisProps) {
  const chart = useCartesianChart({ consumerName: 'XAxis', contextRequired: true })
  const { x, y, width, height } = chart.drawingArea
  const isOnTop = position === 'top'
  return (
    <Axis
      scale={chart.getXScale()}
      config={chart.getXAxisConfig()}
      along={[x, x + width]}
      across={[y, y + height]}
      isBeforeChart={isOnTop}
      toPoint={(along, across) => [along, across]}
      labelAlignment={{
        textAnchor: 'middle',
        dominantBaseline: isOnTop ? 'auto' : 'hanging',
      }}
      {...look}
    />
  )
}

export function YAxis({ position = 'start', ...look }: YAxisProps) {
  const chart = useCartesianChart({ consumerName: 'YAxis', contextRequired: true })
  const { x, y, width, height } = chart.drawingArea
  const isAtStart = position === 'start'
  return (
    <Axis
      scale={chart.getYScale()}
      config={chart.getYAxisConfig()}
      along={[y, y + height]}
      across={[x, x + width]}
      isBeforeChart={isAtStart}
      toPoint={(along, across) => [across, along]}
      labelAlignment={{
        textAnchor: isAtStart ? 'end' : 'start',
        dominantBaseline: 'middle',
      }}
      {...look}
    />
  )
}

type Range = [start: number, end: number]

type AxisProps = Omit<AxisLook<never>, 'position'> & {
  scale: ChartScale | undefined
  config: AxisConfig
  /** Pixels that the axis covers in its own direction, and the chart in the other. */
  along: Range
  across: Range
  /** Above or left of the chart; otherwise below or right of it. */
  isBeforeChart: boolean
  toPoint(along: number, across: number): [x: number, y: number]
  labelAlignment: Pick<SVGProps<SVGTextElement>, 'textAnchor' | 'dominantBaseline'>
}

function Axis({
  scale,
  config,
  along: [start, end],
  across: [near, far],
  isBeforeChart,
  toPoint,
  labelAlignment,
  showGrid = false,
  gridLineStyle = 'solid',
  showLine = false,
  showTickMark = false,
  showLabels = true,
  ticks,
  tickLabelFormatter,
}: AxisProps) {
  if (!scale || end <= start) return null

  const baseline = isBeforeChart ? near : far
  const outward = (distance: number) => baseline + (isBeforeChart ? -distance : distance)
  const segment = (from: [number, number], to: [number, number]) => ({
    x1: from[0],
    y1: from[1],
    x2: to[0],
    y2: to[1],
    strokeWidth: strokeWidths.hairline,
  })
  return (
    <>
      {computeAxisTicks(scale, config, ticks, tickLabelFormatter).map((tick, index) => {
        const [x, y] = toPoint(tick.position, outward(axis.tickMarkSize + axis.tickLabelOffset))
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: values may repeat
          <g key={`${tick.value}-${index}`}>
            {showGrid && (
              <line
                {...segment(toPoint(tick.position, near), toPoint(tick.position, far))}
                stroke={colors.gridLine}
                strokeDasharray={gridLineStyle === 'dashed' ? axis.gridDashArray : undefined}
              />
            )}
            {showTickMark && (
              <line
                {...segment(
                  toPoint(tick.position, baseline),
                  toPoint(tick.position, outward(axis.tickMarkSize)),
                )}
                stroke={colors.lineColor}
              />
            )}
            {showLabels && (
              <text
                x={x}
                y={y}
                fill={colors.textMuted}
                fontSize={labelLook.labelSize}
                fontFamily={labelLook.family}
                {...labelAlignment}
              >
                {tick.label}
              </text>
            )}
          </g>
        )
      })}
      {showLine && (
        <line
          {...segment(toPoint(start, baseline), toPoint(end, baseline))}
          stroke={colors.lineColor}
          shapeRendering="crispEdges"
          strokeLinecap="square"
        />
      )}
    </>
  )
}

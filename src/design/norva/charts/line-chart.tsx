import { type ReactNode, useMemo } from 'react'
import { CartesianChart, type ChartMargin } from './cartesian-chart.tsx'
import { type ChartSeries, isValidValue, useCartesianChart } from './chart-context.ts'
import { XAxis, type XAxisProps, YAxis, type YAxisProps } from './drawing/axes.tsx'
import { getTickLabel } from './drawing/axis-ticks.ts'
import { ChartEmptyState } from './drawing/chart-empty-state.tsx'
import { type ChartPoint, ChartPoints } from './drawing/chart-points.tsx'
import { ChartReveal } from './drawing/chart-reveal.tsx'
import { Line } from './drawing/line.tsx'
import { type AxisConfig, getDomainValue, plainAxis } from './scales.ts'
import { MagneticPointsProvider } from './scrubber/magnetic-points.tsx'
import { Scrubber } from './scrubber/scrubber.tsx'
import type { GetTooltipContent } from './scrubber/tooltip-content.ts'

export type LineChartProps = {
  /** Says what the chart shows; its scrubber reads out the values. */
  'aria-label': string
  series: readonly ChartSeries[]
  /** Of every series without a `stroke` of its own. */
  lineColor?: string
  showArea?: boolean
  loading?: boolean
  /** False where values change by themselves: the line then stays in sight. */
  animate?: boolean
  height?: number
  margin?: Partial<ChartMargin>
  showXAxis?: boolean
  showYAxis?: boolean
  xAxis?: AxisConfig & XAxisProps
  yAxis?: AxisConfig & YAxisProps
  formatValue?(value: number): string
  /** Marks on the first series. */
  points?: readonly ChartPoint[]
  /** Gets nothing when the scrubber leaves the chart. */
  onScrub?(index: number | undefined): void
  /** Left out, no tooltip stands beside the scrubber. */
  getTooltipContent?: GetTooltipContent
  className?: string
}

export function LineChart({
  'aria-label': label,
  series,
  lineColor,
  showArea = true,
  loading = false,
  animate = true,
  height,
  margin,
  showXAxis = false,
  showYAxis = false,
  xAxis = plainAxis,
  yAxis = plainAxis,
  formatValue = String,
  points = [],
  onScrub,
  getTooltipContent,
  className,
}: LineChartProps) {
  const colored = useMemo(
    () => series.map(one => ({ ...one, stroke: one.stroke || lineColor })),
    [series, lineColor],
  )
  const isEmpty = loading || !series.some(hasLine)
  const getValueText = (index: number) => {
    const values = series.map(({ data }) => data[index]).filter(isValidValue)
    const place = getTickLabel(getDomainValue(index, xAxis), xAxis, xAxis.tickLabelFormatter)
    return [place, ...values.map(formatValue)].join(', ')
  }

  return (
    <CartesianChart
      series={colored}
      height={height}
      margin={{ ...makeRoom(showXAxis, showYAxis), ...margin }}
      xAxis={xAxis}
      yAxis={yAxis}
      className={className}
      aria-busy={loading}
    >
      {isEmpty ? (
        <ChartEmptyState loading={loading} />
      ) : (
        <MagneticPointsProvider>
          {showYAxis && (
            <YAxis showGrid tickLabelFormatter={value => formatValue(+value)} {...yAxis} />
          )}
          {showXAxis && <XAxis {...xAxis} />}
          <Reveal series={series} animate={animate}>
            {series.map(({ id }) => (
              <Line key={id} seriesId={id} showArea={showArea} />
            ))}
            {series[0] && <ChartPoints seriesId={series[0].id} points={points} />}
          </Reveal>
          <Scrubber
            aria-label={label}
            getValueText={getValueText}
            onScrub={onScrub}
            getTooltipContent={getTooltipContent}
          />
        </MagneticPointsProvider>
      )}
    </CartesianChart>
  )
}

type RevealProps = { series: readonly ChartSeries[]; animate: boolean; children: ReactNode }

function Reveal(props: RevealProps) {
  const { drawingArea } = useCartesianChart({ consumerName: 'LineChart', contextRequired: true })
  return <ChartReveal drawingArea={drawingArea} {...props} />
}

export const hasLine = ({ data }: ChartSeries) => data.filter(isValidValue).length > 1

/** For the labels of the axes, and for marks that stand on the edge. */
const makeRoom = (showXAxis: boolean, showYAxis: boolean): ChartMargin => ({
  top: 8,
  right: showXAxis ? 16 : 0,
  bottom: showXAxis ? 28 : 8,
  left: showYAxis ? 72 : showXAxis ? 16 : 0,
})

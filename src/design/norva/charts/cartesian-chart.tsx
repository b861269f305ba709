import {
  type ComponentPropsWithRef,
  type RefObject,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { cn } from '../foundations/class-names.ts'
import {
  CartesianChartProvider,
  type CartesianChartState,
  type ChartSeries,
  isValidValue,
} from './chart-context.ts'
import { chartLook } from './chart-look.ts'
import { type AxisConfig, createNumericScale, createXScale, plainAxis } from './scales.ts'

export type ChartMargin = { top: number; right: number; bottom: number; left: number }

export type CartesianChartProps = Omit<ComponentPropsWithRef<'div'>, 'ref'> & {
  series: readonly ChartSeries[]
  height?: number
  /** Room for labels around the drawing. */
  margin?: Partial<ChartMargin>
  xAxis?: AxisConfig
  yAxis?: AxisConfig
}

/** As wide as its surroundings. Its children draw in it: lines, axes, points, a scrubber. */
export function CartesianChart({
  series,
  height = 240,
  margin: { top = 0, right = 0, bottom = 0, left = 0 } = {},
  xAxis = plainAxis,
  yAxis = plainAxis,
  className,
  style,
  children,
  ...attributes
}: CartesianChartProps) {
  const container = useRef<HTMLDivElement>(null)
  const width = useWidth(container)

  const chart = useMemo((): CartesianChartState => {
    const drawingArea = {
      x: left,
      y: top,
      width: Math.max(0, width - left - right),
      height: Math.max(0, height - top - bottom),
    }
    const [x, y] = [drawingArea.x, drawingArea.y]
    const longest = Math.max(0, ...series.map(({ data }) => data.length))
    const xScale = createXScale(longest, xAxis, [x, x + drawingArea.width])
    // Half of the line would be cut off at the highest and the lowest value.
    const inset = chartLook.strokeWidths.line / 2
    const yScale = createNumericScale(
      series.flatMap(({ data }) => data.filter(isValidValue)),
      yAxis,
      [y + drawingArea.height - inset, y + inset],
    )
    return {
      drawingArea,
      getXScale: () => xScale,
      getYScale: () => yScale,
      getXAxisConfig: () => xAxis,
      getYAxisConfig: () => yAxis,
      seriesMap: new Map(series.map(one => [one.id, one])),
    }
  }, [series, width, height, top, right, bottom, left, xAxis, yAxis])

  return (
    <div
      ref={container}
      className={cn('w-full', className)}
      style={{ height, ...style }}
      {...attributes}
    >
      {/* biome-ignore lint/a11y/noSvgWithoutTitle: the scrubber and the callers name what it shows */}
      <svg width={width} height={height} className="block overflow-visible">
        <CartesianChartProvider value={chart}>{children}</CartesianChartProvider>
      </svg>
    </div>
  )
}

function useWidth(element: RefObject<HTMLElement | null>) {
  const [width, setWidth] = useState(0)
  useLayoutEffect(() => {
    const { current } = element
    if (!current) return
    const measure = () => setWidth(current.clientWidth)
    if (typeof ResizeObserver === 'undefined') return measure()
    // It measures at once, too, but after the page has its layout: that is not computed twice.
    const observer = new ResizeObserver(measure)
    observer.observe(current)
    return () => observer.disconnect()
  }, [element])
  return width
}

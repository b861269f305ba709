import type { ChartData, ChartOptions, TooltipModel } from 'chart.js'
import { type RefObject, useEffect, useMemo, useRef, useState } from 'react'
import { useDisplayLocale } from '#design/host/host.ts'
import { getThemeColor } from '#design/older/kit/theme/style-properties.ts'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import type { BalanceChartProps, ChartDatum, ChartValueKey } from './balance-chart.tsx'
import { describeData, describeScales, fixedOptions } from './balance-chart-config.ts'
import { Chart } from './line-chart-library.ts'

/** The point under the pointer, with its place on the canvas. */
export type HoveredPoint = { index: number; x: number; y: number }

const SWITCH_DURATION = 500

/** One chart for the life of the canvas: it is updated in place, so that the pointer keeps its point. */
export function useBalanceChart<Datum extends ChartDatum>(props: BalanceChartProps<Datum>) {
  const { data, color, tickXScale, valueKey = 'value', renderTickY } = props
  const { magnitude, suggestedMin } = props
  const theme = useTheme()
  const locale = useDisplayLocale()
  const [hovered, setHovered] = useState<HoveredPoint>()
  const canvas = useRef<HTMLCanvasElement>(null)

  const chartData = useMemo(
    () => describeData(data, { valueKey, tickXScale, color: getThemeColor(theme, color) }),
    [data, valueKey, tickXScale, color, theme],
  )
  const options = useMemo(
    () => ({
      ...fixedOptions,
      scales: describeScales({ tickXScale, magnitude, suggestedMin, renderTickY, theme, locale }),
      plugins: {
        legend: { display: false },
        tooltip: {
          enabled: false,
          external: ({ tooltip }: { tooltip: TooltipModel<'line'> }) =>
            setHovered(toHoveredPoint(tooltip)),
        },
      },
    }),
    [tickXScale, magnitude, suggestedMin, renderTickY, theme, locale],
  )
  useLineChart(canvas, { data: chartData, options, valueKey })
  return { canvas, hovered }
}

type Drawing = { data: ChartData<'line'>; options: ChartOptions<'line'>; valueKey: ChartValueKey }

function useLineChart(canvas: RefObject<HTMLCanvasElement | null>, drawing: Drawing): void {
  const chart = useRef<Chart<'line'>>(undefined)
  const drawn = useRef(drawing)
  const { data, options, valueKey } = drawing

  useEffect(() => {
    if (!canvas.current) return
    const { data, options } = drawn.current
    const created = new Chart(canvas.current, { type: 'line', data, options })
    chart.current = created
    return () => created.destroy()
  }, [canvas])

  useEffect(() => {
    const { current } = chart
    const last = drawn.current
    drawn.current = { data, options, valueKey }
    if (!current || (last.data === data && last.options === options)) return
    // Only between coins and their countervalue the line slides: it keeps its shape then.
    const duration = last.valueKey === valueKey ? 0 : SWITCH_DURATION
    Object.assign(current.data.datasets[0] ?? {}, data.datasets[0])
    current.options = { ...options, animation: { duration } }
    current.update()
  }, [data, options, valueKey])
}

/** The library changes one and the same model. */
function toHoveredPoint(tooltip: TooltipModel<'line'>): HoveredPoint | undefined {
  const [point] = tooltip.dataPoints ?? []
  if (!point || tooltip.opacity === 0) return undefined
  return { index: point.dataIndex, x: tooltip.caretX, y: tooltip.caretY }
}

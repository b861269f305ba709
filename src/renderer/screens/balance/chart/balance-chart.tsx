import { type ReactNode, useEffect, useRef } from 'react'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { PortfolioRange } from '#core/portfolio/portfolio.ts'
import type { ThemeColor } from '#design/older/kit/theme/style-properties.ts'
import { ChartTooltip } from './chart-tooltip.tsx'
import { useBalanceChart } from './use-balance-chart.ts'

/** Names a chart in analytics. */
export const ChartScreenName = {
  Account: 'Account',
  Asset: 'Asset',
  Market: 'Market',
  Portfolio: 'Portfolio',
} as const
export type ChartScreenName = (typeof ChartScreenName)[keyof typeof ChartScreenName]

export type ChartValueKey = 'value' | 'countervalue'
export type ChartDatum = { date: Date } & { [Key in ChartValueKey]?: number | undefined }

export type BalanceChartProps<Datum extends ChartDatum = ChartDatum> = {
  data: readonly Datum[]
  /** Which of the values is drawn. */
  valueKey?: ChartValueKey
  /** Decimals of the unit: they tell how high the axis of an empty account reaches. */
  magnitude: number
  /** In pixels. */
  height?: number
  color: ThemeColor
  /** "minute" is for charts whose points all have one date. */
  tickXScale: PortfolioRange | 'minute'
  renderTickY(value: number): string
  renderTooltip?: ((datum: Datum) => ReactNode) | undefined
  suggestedMin?: number | undefined
  screenName?: ChartScreenName | undefined
}

/** A balance over time. Under the pointer it shows the balance of that moment. */
export function BalanceChart<Datum extends ChartDatum>(props: BalanceChartProps<Datum>) {
  const { data, height, color, renderTooltip, screenName } = props
  const { t } = useTranslation()
  const { canvas, hovered } = useBalanceChart(props)
  const datum = hovered && data[hovered.index]
  return (
    <div className="relative w-full" style={{ height }} {...useHoverTracking(screenName)}>
      <canvas ref={canvas} role="img" aria-label={t('graph.balanceOverTime')} />
      {renderTooltip && (
        <ChartTooltip caret={datum && hovered} color={color}>
          {datum && renderTooltip(datum)}
        </ChartTooltip>
      )}
    </div>
  )
}

const HOVER_TIME = 2000

/** Only a pointer that rests on the chart shows interest. */
function useHoverTracking(screenName: ChartScreenName | undefined) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  return {
    onMouseEnter() {
      clearTimeout(timer.current)
      timer.current = setTimeout(
        () => void track('charthover_entered', { chart: screenName, page: screenName }),
        HOVER_TIME,
      )
    },
    onMouseLeave: () => clearTimeout(timer.current),
  }
}

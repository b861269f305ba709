import { memo } from 'react'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { BalanceChart, type BalanceChartProps } from './balance-chart.tsx'

type Props = Pick<BalanceChartProps, 'data' | 'tickXScale' | 'magnitude'>

/** A grey wave in place of a history that cannot be drawn. Only another range draws it anew. */
export const PlaceholderChart = memo(
  ({ data, tickXScale, magnitude }: Props) => (
    <BalanceChart
      data={data.map(({ date }) => ({ date, value: waveAt(date.getTime()) }))}
      height={200}
      magnitude={magnitude}
      tickXScale={tickXScale}
      color={useTheme().theme === 'dark' ? 'rgba(255,255,255,0.1)' : 'rgba(0,0,0,0.08)'}
      renderTickY={withoutLabel}
    />
  ),
  (before, now) => before.tickXScale === now.tickXScale,
)

const withoutLabel = () => ''

function waveAt(time: number): number {
  const ripple = 0.1 * Math.sin(time * Math.cos(time))
  const swell = 0.5 * Math.cos(time / 2e9 + Math.sin(time / 1e9))
  return 10_000 * (1 + ripple + swell)
}

import type { ChartData, ChartOptions, Tick } from 'chart.js'
import type { UiTheme } from '#design/older/kit/theme/theme.ts'
import type { BalanceChartProps, ChartDatum, ChartValueKey } from './balance-chart.tsx'
import { chartAreaGradient } from './line-chart-library.ts'

type DataLook = { valueKey: ChartValueKey; tickXScale: string; color: string }

/** One line, filled below. */
export function describeData(
  data: readonly ChartDatum[],
  { valueKey, tickXScale, color }: DataLook,
): ChartData<'line'> {
  return {
    datasets: [
      {
        label: 'all accounts',
        borderColor: color,
        backgroundColor: chartAreaGradient(color),
        fill: true,
        borderWidth: 2,
        pointRadius: 0,
        // Or the library makes the gradient anew for each point.
        pointBackgroundColor: color,
        pointHoverRadius: 0,
        data: data.map((datum, index) => ({
          x: datum.date.getTime() - (tickXScale === 'minute' ? index * FIVE_MINUTES : 0),
          y: datum[valueKey] ?? 0,
        })),
      },
    ],
  }
}
const FIVE_MINUTES = 5 * 60_000

export const fixedOptions = {
  responsive: true,
  maintainAspectRatio: false,
  animation: { duration: 0 },
  interaction: { mode: 'index', intersect: false },
} satisfies ChartOptions<'line'>

type ScaleLook = Pick<
  BalanceChartProps,
  'tickXScale' | 'magnitude' | 'suggestedMin' | 'renderTickY'
> & { theme: UiTheme; locale: string }

export function describeScales(look: ScaleLook): ChartOptions<'line'>['scales'] {
  const { tickXScale, magnitude, suggestedMin, renderTickY, locale } = look
  const { neutral } = look.theme.colors
  const ticks = { color: neutral.c60, font: { family: 'Inter, Arial' } }
  const unit = units[tickXScale] ?? 'day'
  return {
    x: {
      type: 'time',
      time: { unit },
      grid: { display: false },
      border: { display: false },
      ticks: {
        ...ticks,
        minRotation: 0,
        maxRotation: 0.1,
        maxTicksLimit: 7,
        callback: createTimeWriter(unit, locale),
      },
    },
    y: {
      suggestedMin: suggestedMin ?? 0,
      suggestedMax: suggestedMin || 10 ** Math.max(magnitude - 4, 1),
      grid: { color: neutral.c40, drawTicks: false },
      border: { display: false, dash: [5, 5] },
      ticks: { ...ticks, maxTicksLimit: 4, callback: value => renderTickY(Number(value)) },
    },
  }
}

const units: Partial<Record<ScaleLook['tickXScale'], 'hour' | 'minute'>> = {
  day: 'hour',
  minute: 'minute',
}

const HALF_A_YEAR = 182 * 86_400_000

/** The whole life of a wallet can be a week or ten years. */
function createTimeWriter(unit: 'hour' | 'minute' | 'day', locale: string) {
  const write = (format: Intl.DateTimeFormatOptions) => new Intl.DateTimeFormat(locale, format)
  const times = write({ hour: 'numeric', minute: '2-digit' })
  const days = write({ month: 'short', day: 'numeric' })
  const months = write({ month: 'short', year: 'numeric' })
  return (time: number | string, _index: number, ticks: Tick[]) => {
    const span = (ticks.at(-1)?.value ?? 0) - (ticks[0]?.value ?? 0)
    const format = unit !== 'day' ? times : span < HALF_A_YEAR ? days : months
    return format.format(Number(time))
  }
}

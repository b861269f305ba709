import { useState } from 'react'
import { LineChart } from './line-chart.tsx'
import { RangeLineChart } from './range-line-chart.tsx'

const makeWalk = (length: number, seed: number) =>
  Array.from({ length }, (_, day) => {
    const wave = Math.sin(day / 7 + seed) * 900 + Math.sin(day / 2.3 + seed) * 260
    return Math.round(24_000 + day * 60 + wave)
  })

const euros = (value: number) =>
  value.toLocaleString('en', { style: 'currency', currency: 'EUR', maximumFractionDigits: 0 })
const days = (index: number | string) =>
  new Date(2024, 0, 1 + Number(index)).toLocaleDateString('en', { month: 'short', day: 'numeric' })

const lengths = { '1w': 8, '1m': 31, '1y': 366 }
const ranges = (Object.keys(lengths) as (keyof typeof lengths)[]).map(key => ({ key, label: key }))

export function PriceOverTime() {
  const [range, setRange] = useState<keyof typeof lengths>('1m')
  const [scrubbed, setScrubbed] = useState<number>()
  const data = makeWalk(lengths[range], 1)
  const lowest = data.indexOf(Math.min(...data))
  const highest = data.indexOf(Math.max(...data))
  return (
    <>
      <p data-testid="scrubbed" className="mb-8 heading-4-semi-bold tabular-nums">
        {euros(data[scrubbed ?? data.length - 1] ?? 0)}
      </p>
      <RangeLineChart
        aria-label="Balance"
        rangesLabel="Range"
        ranges={ranges}
        selectedRange={range}
        onRangeChange={setRange}
        series={[{ id: 'balance', data }]}
        margin={{ top: 30, bottom: 30 }}
        xAxis={{ tickLabelFormatter: days }}
        formatValue={euros}
        points={[
          { index: highest, tone: 'success', label: euros(data[highest] ?? 0) },
          {
            index: lowest,
            tone: 'error',
            label: euros(data[lowest] ?? 0),
            labelPosition: 'bottom',
          },
        ]}
        onScrub={setScrubbed}
      />
    </>
  )
}

const compared = [
  { id: 'bitcoin', label: 'Bitcoin', data: makeWalk(60, 1), stroke: 'var(--color-crypto-bitcoin)' },
  {
    id: 'ether',
    label: 'Ether',
    data: makeWalk(60, 3).map((value, day) => (day > 20 && day < 28 ? null : value - 2000)),
    stroke: 'var(--color-crypto-ethereum)',
  },
]

export function AxesAndTooltip() {
  return (
    <LineChart
      aria-label="Two balances"
      series={compared}
      showArea={false}
      showXAxis
      showYAxis
      xAxis={{
        ticks: [0, 15, 30, 45, 59],
        tickLabelFormatter: days,
        showLine: true,
        showTickMark: true,
      }}
      yAxis={{ gridLineStyle: 'dashed' }}
      formatValue={euros}
      getTooltipContent={index => ({
        title: days(index),
        minWidth: 160,
        items: compared.flatMap(({ label, data, stroke }) => {
          const value = data[index]
          return value ? [{ label, value: euros(value), color: stroke }] : []
        }),
      })}
    />
  )
}

export const Bands = () => (
  <LineChart
    aria-label="Week"
    height={160}
    series={[{ id: 'week', data: [3, 5, 4, 8, 7], curve: 'step' }]}
    showXAxis
    xAxis={{ scaleType: 'band', data: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri'], showLine: true }}
  />
)

export const Loading = () => <LineChart aria-label="Balance" series={[]} loading height={160} />
export const Empty = () => <LineChart aria-label="Balance" series={[]} height={160} />

import type { ChartConfiguration } from 'chart.js'
import { useEffect, useRef } from 'react'
import type { ChartDatum, ChartValueKey } from '#renderer/screens/balance/chart/balance-chart.tsx'
import { Chart, chartAreaGradient } from '#renderer/screens/balance/chart/line-chart-library.ts'

type Props = {
  /** In pixels. */
  height: number
  data: readonly ChartDatum[]
  color: string
  valueKey?: ChartValueKey
}

/** A balance over time, without axes. One chart serves the canvas and is updated in place. */
export function AccountSparkline({ height, data, color, valueKey = 'value' }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const chart = useRef<Chart<'line'>>(undefined)

  useEffect(() => {
    const points = data.map(datum => ({ x: datum.date.getTime(), y: datum[valueKey] ?? 0 }))
    const configuration = describe(points, color)
    if (chart.current) {
      Object.assign(chart.current, configuration)
      chart.current.update('none')
    } else if (canvas.current) {
      chart.current = new Chart(canvas.current, configuration)
    }
  }, [data, color, valueKey])
  useEffect(() => () => chart.current?.destroy(), [])

  return <canvas ref={canvas} height={height} className="block w-full" />
}

function describe(data: { x: number; y: number }[], color: string): ChartConfiguration<'line'> {
  return {
    type: 'line',
    data: {
      datasets: [
        {
          label: 'all accounts',
          data: data as never,
          borderColor: color,
          backgroundColor: chartAreaGradient(color),
          fill: true,
          pointRadius: 0,
          borderWidth: 2,
        },
      ],
    },
    options: {
      responsive: false,
      maintainAspectRatio: false,
      animation: { duration: 0 },
      plugins: { tooltip: { enabled: false }, legend: { display: false } },
      scales: {
        x: { type: 'time', display: false, grid: { display: false }, ticks: { maxTicksLimit: 7 } },
        y: { display: false, beginAtZero: true },
      },
    },
  }
}

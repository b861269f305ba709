import { type ReactNode, useEffect, useRef, useState } from 'react'
import { LineChart } from '#design/norva/charts/line-chart.tsx'
import { BalanceChart } from './balance-chart.tsx'
import { Chart } from './line-chart-library.ts'

const DAY = 24 * 3_600_000
const HEIGHT = 240
const year = Array.from({ length: 365 }, (_, day) => ({
  date: new Date(Date.UTC(2024, 0, 1) + day * DAY),
  value: 24_000 + day * 60 + Math.sin(day / 7) * 900,
}))

function LibraryAlone() {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    if (!canvas.current) return
    const data = year.map(({ date, value }) => ({ x: date.getTime(), y: value }))
    const chart = new Chart(canvas.current, {
      type: 'line',
      data: { datasets: [{ data, pointRadius: 0 }] },
      options: { animation: false, maintainAspectRatio: false, scales: { x: { type: 'time' } } },
    })
    return () => chart.destroy()
  }, [])
  return (
    <div style={{ height: HEIGHT }}>
      <canvas ref={canvas} />
    </div>
  )
}

const drawings: Record<string, ReactNode> = {
  'Line chart': (
    <LineChart
      aria-label="Balance"
      animate={false}
      height={HEIGHT}
      series={[{ id: 'balance', data: year.map(({ value }) => value) }]}
    />
  ),
  'Balance chart': (
    <BalanceChart
      data={year}
      height={HEIGHT}
      color="wallet"
      magnitude={2}
      tickXScale="year"
      renderTickY={String}
    />
  ),
  'Library alone': <LibraryAlone />,
}

/** Each click draws one year anew, for `chart.bench.ts`. */
export function Speed() {
  const [shown, show] = useState({ name: '', round: 0 })
  return (
    <>
      {Object.keys(drawings).map(name => (
        <button
          key={name}
          type="button"
          className="me-16"
          onClick={() => show(({ round }) => ({ name, round: round + 1 }))}
        >
          {name}
        </button>
      ))}
      <div key={shown.round}>{drawings[shown.name]}</div>
    </>
  )
}

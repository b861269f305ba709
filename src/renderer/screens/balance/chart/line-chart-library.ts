import {
  Chart,
  Filler,
  LinearScale,
  LineController,
  LineElement,
  PointElement,
  type ScriptableContext,
  TimeScale,
  Tooltip,
} from 'chart.js'
import 'chartjs-adapter-date-fns'
import { rgba } from '#design/older/kit/theme/color-functions.ts'

Chart.register(LineController, LineElement, PointElement, LinearScale, TimeScale, Filler, Tooltip)

/** The chart library with the parts that draw a line over time. */
export { Chart }

/** Fills the area under a line: its colour, fading towards the bottom. */
export function chartAreaGradient(color: string) {
  return ({ chart }: ScriptableContext<'line'>): CanvasGradient => {
    const gradient = chart.ctx.createLinearGradient(0, 0, 0, chart.height / 1.2)
    gradient.addColorStop(0, `color-mix(in srgb, ${color} 40%, transparent)`)
    gradient.addColorStop(1, rgba(color, 0))
    return gradient
  }
}

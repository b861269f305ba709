/** A line ready to draw: the `d` of a path in this view box. */
export type Sparkline = { path: string; viewBox: string; isPositive: boolean }

const WIDTH = 100
const HEIGHT = 35

/** Nothing for less than two prices. */
export function drawSparkline(prices: number[]): Sparkline | undefined {
  const [first, last] = [prices[0], prices.at(-1)]
  if (first === undefined || last === undefined || prices.length < 2) return undefined
  const lowest = Math.min(...prices)
  const spread = Math.max(...prices) - lowest
  const points = prices.map((price, index) => {
    const x = (index / (prices.length - 1)) * WIDTH
    const y = spread ? HEIGHT * (1 - (price - lowest) / spread) : HEIGHT / 2
    return `${round(x)},${round(y)}`
  })
  return {
    path: `M${points.join('L')}`,
    viewBox: `0 0 ${WIDTH} ${HEIGHT}`,
    isPositive: last >= first,
  }
}

const round = (value: number) => Math.round(value * 100) / 100

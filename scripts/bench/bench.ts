/** The default export of a `*.bench.ts` file, which stands beside the code that it measures. */
export type Bench = () => Promise<void>

/** Milliseconds that one run takes. */
export type Measure = () => number | Promise<number>

/**
 * One figure beside one that was taken in the same run of something outside this project, so that
 * the ratio means the same on every machine.
 */
type Comparison<Figure> = {
  what: string
  ours: Figure
  against: string
  theirs: Figure
  /** The ratio that we want to stay below. */
  aim: number
}

/** Measures both in turn, so that both have the machine as it is, and prints the middle. */
export async function compare(
  { ours, theirs, ...rest }: Comparison<Measure>,
  rounds = 5,
): Promise<void> {
  const pairs: [number, number][] = []
  for (let round = 0; round < rounds; round++) pairs.push([await ours(), await theirs()])
  report({
    ...rest,
    ours: median(pairs.map(([time]) => time)),
    theirs: median(pairs.map(([, time]) => time)),
  })
}

export function report(
  { what, ours, against, theirs, aim }: Comparison<number>,
  unit: 'ms' | 'MB' = 'ms',
): void {
  const ratio = ours / theirs
  const figures = `${write(ours)} ${unit} = ${write(ratio)} × ${against} (${write(theirs)} ${unit})`
  console.log(`${ratio <= aim ? '✓' : '✗'} ${what}: ${figures}, aim ${aim}`)
}

/** Milliseconds that one run takes. */
export async function timeOf(run: () => unknown): Promise<number> {
  const start = performance.now()
  await run()
  return performance.now() - start
}

function median(figures: number[]): number {
  return figures.sort((a, b) => a - b)[figures.length >> 1] ?? 0
}

function write(figure: number): string {
  return figure.toPrecision(figure < 1000 ? 3 : 4).replace(/\.0+$/, '')
}

/**
 * One figure beside one that was taken in the same run of something outside this project, so that
 * the ratio means the same on every machine.
 */
export type Measurement = {
  what: string
  /** Milliseconds. */
  ours: number
  against: string
  theirs: number
}

/** The default export of a `*.bench.ts` file, which stands beside the code that it measures. */
export type Bench = () => Promise<Measurement[]>

/** Milliseconds that one run takes. */
export async function timeOf(run: () => unknown): Promise<number> {
  const start = performance.now()
  await run()
  return performance.now() - start
}

/** The middle of several measurements. */
export async function median(measure: () => Promise<number>, rounds = 5): Promise<number> {
  const times: number[] = []
  for (let round = 0; round < rounds; round++) times.push(await measure())
  return times.sort((a, b) => a - b)[Math.floor(rounds / 2)] ?? 0
}

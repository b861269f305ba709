export type JobQueue = <Result>(job: () => Promise<Result> | Result) => Promise<Result>

/** Runs one job after the other, in the order of the calls. A failed job stops none of the next. */
export function createJobQueue(): JobQueue {
  let last: Promise<unknown> = Promise.resolve()
  return job => {
    const result = last.then(job)
    last = result.catch(() => undefined) // the caller has the error
    return result
  }
}

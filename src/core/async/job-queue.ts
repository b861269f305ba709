/** Runs jobs one at a time, in the order in which they came. */
export class JobQueue {
  private last: Promise<unknown> = Promise.resolve()
  private unfinished = 0

  get isIdle(): boolean {
    return this.unfinished === 0
  }

  run<Result>(job: () => Promise<Result> | Result): Promise<Result> {
    this.unfinished++
    const result = this.last.then(job).finally(() => {
      this.unfinished--
    })
    this.last = result.catch(() => undefined) // whoever asked gets the failure; the next goes on
    return result
  }
}

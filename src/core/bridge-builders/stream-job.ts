import { Observable } from 'rxjs'

/** A job as a stream. The stream completes when the job ends; unsubscribing aborts the job. */
export function streamJob<Value>(
  job: (emit: (value: Value) => void, signal: AbortSignal) => Promise<void>,
): Observable<Value> {
  return new Observable<Value>(subscriber => {
    const controller = new AbortController()
    job(value => subscriber.next(value), controller.signal).then(
      () => subscriber.complete(),
      error => subscriber.error(error),
    )
    return () => controller.abort()
  })
}

/** Gives up waiting as soon as the signal aborts: what a device is asked cannot be taken back. */
export function untilAborted<Result>(signal: AbortSignal, work: Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const giveUp = () => reject(signal.reason)
    if (signal.aborted) giveUp()
    signal.addEventListener('abort', giveUp, { once: true })
    work.then(resolve, reject).finally(() => signal.removeEventListener('abort', giveUp))
  })
}

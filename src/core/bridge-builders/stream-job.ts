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

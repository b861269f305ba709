import { Observable } from 'rxjs'

export type EventStreamTools<Event> = {
  emit(event: Event): void
  /**
   * Waits for the end of another stream and gives its last value. When the subscriber leaves, the
   * other stream is left too, and the work goes no further.
   */
  follow<Value>(source: Observable<Value>, onValue?: (value: Value) => void): Promise<Value>
}

/** A stream whose events come from steps written one after the other. */
export function createEventStream<Event>(
  work: (tools: EventStreamTools<Event>) => Promise<void>,
): Observable<Event> {
  return new Observable(subscriber => {
    const follow = <Value>(source: Observable<Value>, onValue?: (value: Value) => void) =>
      new Promise<Value>((resolve, reject) => {
        if (subscriber.closed) return
        let last: Value
        subscriber.add(
          source.subscribe({
            next: value => {
              last = value
              onValue?.(value)
            },
            error: reject,
            complete: () => resolve(last),
          }),
        )
      })
    work({ emit: event => subscriber.next(event), follow }).then(
      () => subscriber.complete(),
      error => subscriber.error(error),
    )
  })
}

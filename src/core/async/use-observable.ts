import { useEffect, useRef, useState } from 'react'
import { BehaviorSubject, type Observable } from 'rxjs'

/** The latest value. Nothing follows an observable that fails: its last value stays. */
export function useObservable<Value>(source: Observable<Value>, initial: Value): Value
export function useObservable<Value>(source: Observable<Value>): Value | undefined
export function useObservable<Value>(source: Observable<Value>, initial?: Value) {
  const [value, setValue] = useState(initial)
  useEffect(() => {
    const subscription = source.subscribe({
      next: next => setValue(() => next),
      error: console.error,
    })
    return () => subscription.unsubscribe()
  }, [source])
  return value
}

/** A subject that follows the value and completes when the component goes. */
export function useValueAsObservable<Value>(value: Value): BehaviorSubject<Value> {
  const [subject] = useState(() => new BehaviorSubject(value))
  useEffect(() => {
    if (subject.value !== value) subject.next(value)
  }, [subject, value])
  const isMounted = useRef(false)
  useEffect(() => {
    isMounted.current = true
    return () => {
      isMounted.current = false
      // In strict mode the component comes back at once, and needs its subject.
      queueMicrotask(() => isMounted.current || subject.complete())
    }
  }, [subject])
  return subject
}

import { startTransition, useCallback, useLayoutEffect, useRef, useState } from 'react'

type Options<T> = { prop?: T; defaultProp?: T; onChange?(value: T): void }
type SetValue<T> = (next: T | ((previous: T | undefined) => T)) => void

/** A value that its owner may hold (`prop`) or leave to the element (`defaultProp`). */
export function useControllableState<T>(
  options: Options<T> & { defaultProp: T },
): [value: T, setValue: SetValue<T>]
export function useControllableState<T>(
  options: Options<T>,
): [value: T | undefined, setValue: SetValue<T>]
export function useControllableState<T>({ prop, defaultProp, onChange }: Options<T>) {
  const [ownValue, setOwnValue] = useState(prop ?? defaultProp)
  const mostRecent = useRef(ownValue)
  const latest = useRef({ isControlled: prop !== undefined, onChange })

  useLayoutEffect(() => {
    latest.current = { isControlled: prop !== undefined, onChange }
  })
  useLayoutEffect(() => {
    if (prop === undefined) return
    mostRecent.current = prop
    setOwnValue(() => prop)
  }, [prop])

  const setValue = useCallback<SetValue<T>>(next => {
    const value = isUpdate(next) ? next(mostRecent.current) : next
    mostRecent.current = value
    if (!latest.current.isControlled) startTransition(() => setOwnValue(() => value))
    latest.current.onChange?.(value)
  }, [])

  return [prop === undefined ? ownValue : prop, setValue]
}

const isUpdate = <T>(
  next: T | ((previous: T | undefined) => T),
): next is (previous: T | undefined) => T => typeof next === 'function'

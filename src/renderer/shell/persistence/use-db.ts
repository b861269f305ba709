import { useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import { getKey, setKey } from './database.ts'

type Update<State> = State | ((previous: State) => State)

/** One value of the database as the state of a component: what is selected, a setter, whether it was read. */
export function useDB<State, Selection = State>(
  namespace: string,
  keyPath: string,
  defaultValue: State,
  selector: (state: State) => Selection = state => state as unknown as Selection,
): [selection: Selection, set: (update: Update<State>) => void, isLoaded: boolean] {
  const [state, setState] = useState(defaultValue)
  const [isLoaded, setLoaded] = useState(false)
  const latest = useRef(defaultValue)
  const reading = useRef<Promise<boolean>>(undefined)

  // biome-ignore lint/correctness/useExhaustiveDependencies: read once
  useEffect(() => {
    reading.current ??= read()
  }, [])

  async function read(): Promise<boolean> {
    try {
      const stored = await getKey<State>(namespace, keyPath, defaultValue)
      if (stored) show(stored)
      else setKey(namespace, keyPath, defaultValue)
      return true
    } catch (error) {
      appLogger.error('a stored value cannot be read', { namespace, keyPath }, error)
      return false
    } finally {
      setLoaded(true)
    }
  }

  function show(next: State): void {
    latest.current = next
    setState(next)
  }

  /** An early update waits for the stored value: it must not replace what is not known yet. */
  async function apply(update: Update<State>): Promise<void> {
    reading.current ??= read()
    const wasRead = await reading.current
    const next = update instanceof Function ? update(latest.current) : update
    show(next)
    if (wasRead) setKey(namespace, keyPath, next)
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: all that it uses stays the same
  const set = useCallback((update: Update<State>) => void apply(update), [])
  return [useMemo(() => selector(state), [selector, state]), set, isLoaded]
}

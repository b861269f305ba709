import { createContext, type ReactNode, use, useState } from 'react'

type Misuse = { consumerName: string; contextRequired: boolean }

/** Without `contextRequired` a reader outside the provider gets an empty object. */
type ContextReader<T> = {
  (options: Misuse & { contextRequired: true }): T
  (options: Misuse): Partial<T>
}

type ContextProvider<T> = {
  (props: { value: T; children?: ReactNode }): ReactNode
  displayName?: string
}

/** A named context whose reader says what is missing when it is used outside its provider. */
export function createSafeContext<T extends object>(
  contextName: string,
  defaultValue?: T,
): [Provider: ContextProvider<T>, useValue: ContextReader<T>] {
  const Context = createContext<T | undefined>(defaultValue)

  // biome-ignore lint/correctness/noComponentHookFactories: called once for each context, on loading
  const Provider: ContextProvider<T> = ({ value, children }) => (
    <Context value={useStableValue(value)}>{children}</Context>
  )
  Provider.displayName = `${contextName}Provider`

  // biome-ignore lint/correctness/noComponentHookFactories: as above
  function useValue({ consumerName, contextRequired }: Misuse) {
    const value = use(Context)
    if (value === undefined && contextRequired)
      throw new Error(`${consumerName} must be used within ${contextName}`)
    return value ?? {}
  }
  return [Provider, useValue as ContextReader<T>]
}

/** Readers redraw only for a value that differs, not for one that was merely built anew. */
function useStableValue<T extends object>(value: T): T {
  const [kept, keep] = useState(value)
  if (areShallowEqual(kept, value)) return kept
  keep(value)
  return value
}

function areShallowEqual(one: object, other: object): boolean {
  if (Object.is(one, other)) return true
  const entries = Object.entries(one)
  return (
    entries.length === Object.keys(other).length &&
    entries.every(
      ([key, value]) => Object.hasOwn(other, key) && Object.is(value, other[key as keyof object]),
    )
  )
}

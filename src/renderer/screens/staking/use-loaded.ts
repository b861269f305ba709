import { useEffect, useEffectEvent, useState } from 'react'
import { toError } from '#core/errors/typed-error.ts'

export type Loaded<Value> = { value?: Value; error?: Error; isLoading: boolean }

/** What a service knows, such as a chain's validators. Another `key` asks it anew. */
export function useLoaded<Value>(key: string, load: () => Promise<Value>): Loaded<Value> {
  const [loaded, setLoaded] = useState<Loaded<Value>>({ isLoading: true })
  const start = useEffectEvent(load)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key says what is loaded
  useEffect(() => {
    let isLate = false
    const finish = (result: Omit<Loaded<Value>, 'isLoading'>) =>
      isLate || setLoaded({ ...result, isLoading: false })
    setLoaded({ isLoading: true })
    start().then(
      value => finish({ value }),
      error => finish({ error: toError(error) }),
    )
    return () => {
      isLate = true
    }
  }, [key])
  return loaded
}

import { useEffect, useEffectEvent, useState } from 'react'
import { from, tap } from 'rxjs'
import { askUntilAnswered } from '#core/async/ask-until-answered.ts'
import { toReadingError } from '#core/network/network-errors.ts'

export type Loaded<Value> = { value?: Value; error?: Error; isLoading: boolean }

/**
 * What a service knows, such as a chain's validators. Another `key` asks it anew. After a failure it is
 * asked again and again, and what has come stays meanwhile; `failureOf` tells why something is missing.
 */
export function useLoaded<Value>(
  key: string,
  load: () => Promise<Value>,
  failureOf?: (value: Value) => Error | undefined,
): Loaded<Value> {
  const [loaded, setLoaded] = useState<Loaded<Value>>({ isLoading: true })
  const start = useEffectEvent(async () => {
    const value = await load()
    return { value, failure: failureOf?.(value) }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key says what is loaded
  useEffect(() => {
    setLoaded({ isLoading: true })
    const ask = () =>
      from(start()).pipe(
        tap(({ value, failure }) => {
          setLoaded({ value, isLoading: false })
          if (failure) throw failure
        }),
      )
    const fail = (thrown: unknown) =>
      setLoaded(({ value }) => ({ value, error: toReadingError(thrown), isLoading: false }))
    const loading = askUntilAnswered(ask, fail).subscribe()
    return () => loading.unsubscribe()
  }, [key])
  return loaded
}

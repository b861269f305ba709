import { useSyncExternalStore } from 'react'
import { type EnvName, type EnvValue, getEnv, subscribeEnvChanges } from './env.ts'

/** The value of one variable, redrawn when it changes. */
export function useEnv<Name extends EnvName>(name: Name): EnvValue<Name> {
  return useSyncExternalStore(subscribe, () => getEnv(name))
}

function subscribe(redraw: () => void): () => void {
  const subscription = subscribeEnvChanges(redraw)
  return () => subscription.unsubscribe()
}

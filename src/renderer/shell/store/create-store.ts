import { combineReducers, configureStore, type Middleware, type Reducer } from '@reduxjs/toolkit'
import { setAutoFreeze } from 'immer'
import { coreParts, type StorePart } from './core-parts.ts'
import { listenerMiddleware } from './listeners.ts'
import type { AppStore, RendererState } from './renderer-state.ts'

const slices = import.meta.glob<Record<string, unknown>>('../../../**/*.slice.ts', { eager: true })

const parts: StorePart[] = [
  ...coreParts,
  ...Object.values(slices).flatMap(module => Object.values(module).filter(isStorePart)),
]

export function createStore(
  preloadedState?: Partial<RendererState>,
  ...added: Middleware[]
): AppStore {
  // Freezing walks whatever comes in, and accounts bring 100,000 operations.
  setAutoFreeze(false)
  return configureStore({
    reducer: combineReducers(reducersOf(parts)) as unknown as Reducer<RendererState>,
    preloadedState: preloadedState as RendererState | undefined,
    devTools: false,
    middleware: defaults =>
      // The checks would walk the accounts too, and the identities hold class instances.
      defaults({ immutableCheck: false, serializableCheck: false })
        .prepend(listenerMiddleware.middleware)
        .concat(parts.flatMap(({ middleware }) => middleware ?? []))
        .concat(added),
  })
}

function reducersOf(parts: readonly StorePart[]): Record<string, StorePart['reducer']> {
  const reducers: Record<string, StorePart['reducer']> = {}
  for (const { reducerPath, reducer } of parts) {
    if (reducers[reducerPath]) throw new Error(`two slices are called "${reducerPath}"`)
    reducers[reducerPath] = reducer
  }
  return reducers
}

function isStorePart(value: unknown): value is StorePart {
  return typeof value === 'object' && value !== null && 'reducerPath' in value && 'reducer' in value
}

import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useState,
  useSyncExternalStore,
} from 'react'
import { isHttpError } from '#core/network/network-errors.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { createDomainCache, type DomainState, isError } from './domain-cache.ts'

/** Milliseconds after which an answer is asked for again. */
const lifetimes = { queued: 0, loading: undefined, loaded: 60_000, error: 30_000 }
/** Milliseconds. */
const PAUSE_OF_OUTAGE = 5000

const DomainContext = createContext(createDomainCache())

/** Answers are kept for as long as this is drawn. */
export function DomainServiceProvider({ children }: { children: ReactNode }): ReactNode {
  const [cache] = useState(createDomainCache)
  return <DomainContext value={cache}>{children}</DomainContext>
}

/** What a name registry knows of a domain or an address. */
export function useDomain(text: string, registry = 'ens'): DomainState {
  const cache = useContext(DomainContext)
  const state = useSyncExternalStore(cache.subscribe, () => cache.read(text, registry))

  useEffect(() => {
    const isAway = isError(state) && isHttpError(state.error)
    const lifetime = isAway ? PAUSE_OF_OUTAGE : lifetimes[state.status]
    if (lifetime === undefined) return
    const ask = () => {
      if (isAway) tryPausedServices()
      void cache.refresh(text, registry)
    }
    const age = 'updatedAt' in state ? Date.now() - state.updatedAt : 0
    const timer = setTimeout(ask, Math.max(0, lifetime - age))
    return () => clearTimeout(timer)
  }, [cache, text, registry, state])

  return state
}

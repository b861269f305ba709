import { defineError, toError } from '#core/errors/typed-error.ts'
import type { DomainResolution } from '#core/model/transaction.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import {
  type DomainRegistry,
  getRegistriesForAddress,
  getRegistriesForDomain,
  validateDomain,
} from './registries.ts'
import { resolveAddress, resolveDomain } from './resolve-domain.ts'

export const DomainEmpty = defineError('DomainEmpty')
export const UnsupportedDomainOrAddress = defineError('UnsupportedDomainOrAddress')
export const InvalidDomain = defineError('InvalidDomain')
export const NoResolution = defineError('NoResolution')

export type DomainState =
  | { status: 'queued' }
  | { status: 'loading' }
  | { status: 'loaded'; resolutions: DomainResolution[]; updatedAt: number }
  | { status: 'error'; error: Error; updatedAt: number }

export function isLoaded(state: DomainState): state is DomainState & { status: 'loaded' } {
  return state.status === 'loaded'
}

export function isError(state: DomainState): state is DomainState & { status: 'error' } {
  return state.status === 'error'
}

export type DomainCache = {
  read(text: string, registry: string): DomainState
  /** What is known already stays until the new answer has come. */
  refresh(text: string, registry: string): Promise<void>
  subscribe(listener: () => void): () => void
}

const queued: DomainState = { status: 'queued' }
/** Milliseconds. A later answer still counts. */
const PATIENCE = 10_000

export function createDomainCache(): DomainCache {
  const states = new Map<string, DomainState>()
  const refreshing = new Set<string>()
  const listeners = new Set<() => void>()

  const keep = (key: string, state: DomainState) => {
    states.set(key, state)
    for (const listener of listeners) listener()
  }

  return {
    read: (text, registry) => states.get(keyOf(text, registry)) ?? queued,

    async refresh(text, registry) {
      const key = keyOf(text, registry)
      if (refreshing.has(key)) return
      refreshing.add(key)
      if (!states.has(key)) keep(key, { status: 'loading' })
      const patience = setTimeout(() => {
        if (states.get(key)?.status === 'loading') keep(key, failed(new NetworkDown()))
      }, PATIENCE)
      const state = await resolve(text.toLowerCase(), registry)
      clearTimeout(patience)
      refreshing.delete(key)
      keep(key, state)
    },

    subscribe(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
}

function keyOf(text: string, registry: string): string {
  return `${registry} ${text.toLowerCase()}`
}

async function resolve(text: string, registry: string): Promise<DomainState> {
  try {
    const resolutions = await findResolutions(text, registry)
    return { status: 'loaded', resolutions, updatedAt: Date.now() }
  } catch (thrown) {
    return failed(toError(thrown))
  }
}

const failed = (error: Error): DomainState => ({ status: 'error', error, updatedAt: Date.now() })

async function findResolutions(text: string, registry: string): Promise<DomainResolution[]> {
  if (!text) throw new DomainEmpty()
  const isDomain = has(getRegistriesForDomain(text), registry)
  if (!isDomain && !has(getRegistriesForAddress(text), registry)) {
    throw new UnsupportedDomainOrAddress()
  }
  if (isDomain && !validateDomain(text)) throw new InvalidDomain()
  const resolutions = await (isDomain ? resolveDomain : resolveAddress)(text, registry)
  if (resolutions.length === 0) throw new NoResolution(`No resolution found for ${text}`)
  return resolutions
}

function has(registries: DomainRegistry[], name: string): boolean {
  return registries.some(registry => registry.name === name)
}

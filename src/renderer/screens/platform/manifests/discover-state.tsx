import { createContext, type ReactNode, useCallback, useContext, useMemo } from 'react'
import { useDB } from '#renderer/shell/persistence/use-db.ts'
import { DEFAULT_DISCOVER_STATE, type DiscoverState } from '#wallet-api/manifests/discover-state.ts'
import { LocalKovaAppProvider } from '#wallet-api/manifests/local-manifests.tsx'

type Discover = {
  state: DiscoverState
  setState(update: (state: DiscoverState) => DiscoverState): void
  isLoaded: boolean
}

const DiscoverContext = createContext<Discover>({
  state: DEFAULT_DISCOVER_STATE,
  setState() {},
  isLoaded: true,
})

/** One reader and writer for all: two would overwrite what the other one has changed. */
export function DiscoverStateProvider({ children }: { children: ReactNode }) {
  const [stored, store, isLoaded] = useDB<Partial<DiscoverState>>(
    ...(['app', 'discover', DEFAULT_DISCOVER_STATE] as const),
  )
  const setState: Discover['setState'] = useCallback(
    update => store(stored => update(complete(stored))),
    [store],
  )
  const value = useMemo(
    () => ({ state: complete(stored), setState, isLoaded }),
    [stored, setState, isLoaded],
  )
  return (
    <DiscoverContext value={value}>
      <LocalKovaAppProvider db={[value.state.localKovaApp, setState, isLoaded]}>
        {children}
      </LocalKovaAppProvider>
    </DiscoverContext>
  )
}

/** An older version may have stored less. */
const complete = (stored: Partial<DiscoverState>) => ({ ...DEFAULT_DISCOVER_STATE, ...stored })

/** What the wallet remembers of embedded apps. */
export function useDiscoverState(): Discover {
  return useContext(DiscoverContext)
}

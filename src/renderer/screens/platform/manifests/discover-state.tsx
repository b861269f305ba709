import { type ReactNode, useCallback } from 'react'
import { developerModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { DiscoverState } from '#wallet-api/manifests/discover-state.ts'
import { LocalKovaAppProvider } from '#wallet-api/manifests/local-manifests.tsx'
import { discoverSelector, updateDiscoverState } from './discover.slice.ts'

type Discover = {
  state: DiscoverState
  setState(update: (state: DiscoverState) => DiscoverState): void
}

/** What the wallet remembers of embedded apps. */
export function useDiscoverState(): Discover {
  const dispatch = useAppDispatch()
  const state = useAppSelector(discoverSelector)
  const setState: Discover['setState'] = useCallback(
    update => dispatch(updateDiscoverState(update)),
    [dispatch],
  )
  return { state, setState }
}

const noApps: DiscoverState['localKovaApp'] = []

/**
 * The apps that the user has added, for all that leads to one. They may take the place of the
 * catalogue's, so they count only in the developer mode.
 */
export function LocalApps({ children }: { children: ReactNode }) {
  const { state, setState } = useDiscoverState()
  const apps = useAppSelector(developerModeSelector) ? state.localKovaApp : noApps
  return <LocalKovaAppProvider db={[apps, setState]}>{children}</LocalKovaAppProvider>
}

import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { AppStores } from '#wallet-api/manifests/app-stores.ts'
import type { RendererState } from './renderer-state.ts'
import type { StoredPart } from './stored-part.ts'

declare module './renderer-state.ts' {
  interface RendererState {
    appStores: AppStores
  }
}

/** What embedded apps keep with the wallet. */
export const appStores = createSlice({
  name: 'appStores',
  initialState: {} as AppStores,
  reducers: {
    /** They take the place of what these stores held. */
    keepAppStores: (stores, { payload }: PayloadAction<AppStores>) => {
      Object.assign(stores, payload)
    },
  },
})
export const { keepAppStores } = appStores.actions

export function appStoresSelector({ appStores }: RendererState): AppStores {
  return appStores
}

export const storedAppStores: StoredPart<AppStores> = {
  keyPath: 'appStorage',
  select: appStoresSelector,
  restore(stored) {
    // What earlier versions kept is surely on the disk by now, sealed where a password is set.
    for (const name of listEarlierNames()) localStorage.removeItem(name)
    return keepAppStores(stored)
  },
  async begin() {
    const earlier = listEarlierNames().map(name => [
      name.slice(EARLIER_PREFIX.length),
      JSON.parse(localStorage.getItem(name) ?? '[]'),
    ])
    return keepAppStores(Object.fromEntries(earlier))
  },
}

const EARLIER_PREFIX = 'kova-app-storage:'

/** Of all apps: one that is never opened again would stay in the clear. */
function listEarlierNames(): string[] {
  return Object.keys(localStorage).filter(name => name.startsWith(EARLIER_PREFIX))
}

import { type AppStores, openAppStore } from '../manifests/app-stores.ts'
import type { WalletApiWalletHandlers } from '../server/method-table.ts'
import { genericError } from '../server/rpc-errors.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

/** Characters that one store may hold: all apps and the wallet share the place. */
const LARGEST_STORE = 100_000

export type AppStorage = {
  getStores(): AppStores
  /** They take the place of what these stores held. */
  keepStores(changed: AppStores): void
}

type StorageRequest = { storeId?: string; key: string; value?: string }

/** Keeps small texts for an app, which may lose its own storage with its cookies. */
export function createStorageHandlers(
  manifest: KovaAppManifest,
  { getStores, keepStores }: AppStorage,
): WalletApiWalletHandlers {
  return {
    'storage.get': guardStorageAccess(manifest, ({ storeId, key }) =>
      openAppStore(getStores(), storeId).get(key),
    ),
    'storage.set': guardStorageAccess(manifest, ({ storeId, key, value = '' }) => {
      const entries = [...openAppStore(getStores(), storeId).set(key, value)]
      if (JSON.stringify(entries).length > LARGEST_STORE) throw genericError('the storage is full')
      keepStores({ [storeId]: entries })
      return {}
    }),
  }
}

/** An app may use its own store and those that its manifest lists. */
export function guardStorageAccess<Request extends StorageRequest, Result>(
  { id, storage = [] }: Pick<KovaAppManifest, 'id' | 'storage'>,
  handle: (request: Request & { storeId: string }) => Result,
): (request: Request) => Result {
  return request => {
    const { storeId = id } = request
    if (storeId !== id && !storage.includes(storeId)) {
      throw new Error(`Kova App "${id}" is not permitted to access storage "${storeId}".`)
    }
    return handle({ ...request, storeId })
  }
}

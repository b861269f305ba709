import { ownValue } from '#core/collections/own-value.ts'

/** Small texts that embedded apps keep with the wallet: by store, the keys that they chose and their values. */
export type AppStores = Record<string, [key: string, value: string][]>

export function openAppStore(stores: AppStores, storeId: string): Map<string, string> {
  return new Map(ownValue(stores, storeId))
}

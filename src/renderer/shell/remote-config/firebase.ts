import { type FirebaseOptions, initializeApp } from '@firebase/app'
import {
  activate,
  ensureInitialized,
  fetchConfig,
  getAll,
  getRemoteConfig as getClient,
  getValue,
} from '@firebase/remote-config'
import {
  defaultFeatureFlags,
  featureIds,
  remoteFeatureKey,
} from '#core/feature-flags/default-feature-flags.ts'
import type { RemoteConfigService } from './remote-config-service.ts'

export function connectFirebase(project: FirebaseOptions): RemoteConfigService {
  const client = getClient(initializeApp(project))
  client.settings.minimumFetchIntervalMillis = 0
  client.defaultConfig = Object.fromEntries(
    featureIds.map(id => [remoteFeatureKey(id), JSON.stringify(defaultFeatureFlags[id])]),
  )
  return {
    getValue: key => getValue(client, key),
    getAll: () => getAll(client),
    async activate() {
      await ensureInitialized(client) // reads what an earlier run activated
      return activate(client)
    },
    fetch: () => fetchConfig(client),
  }
}

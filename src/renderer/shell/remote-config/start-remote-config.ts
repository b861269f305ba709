import { setRemoteCopyValues } from '#core/config/copy-tests.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { getEnv } from '#core/env/env.ts'
import { featureIds, remoteFeatureKey } from '#core/feature-flags/default-feature-flags.ts'
import { setFlagSources } from '#core/feature-flags/feature-flags.ts'
import { readFlagValues } from '#core/feature-flags/resolve-feature-flag.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { startAppListening } from '#renderer/shell/store/listeners.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { coinConfigOverridesSelector } from './coin-config-overrides.slice.ts'
import {
  getRemoteConfigProjectSettings,
  type RemoteConfigService,
} from './remote-config-service.ts'
import { RemoteConfigValueReader, readJson } from './remote-config-value-reader.ts'

const REFRESH = 3_600_000

type Connect = () => Promise<RemoteConfigService | undefined>

/**
 * Settles flags and configuration by what an earlier run fetched: a start does not wait for the
 * service. Newer values take effect when they arrive.
 */
export async function startRemoteConfig(
  { dispatch }: Pick<AppStore, 'dispatch'>,
  connect: Connect = connectRemoteConfig,
): Promise<void> {
  const environment = readFlagValues(getEnv('FEATURE_FLAGS'), (id, reason) =>
    appLogger.warn(`FEATURE_FLAGS: ${id} is ${reason}`),
  )
  dispatch(setFlagSources({ environment }))
  startAppListening({
    predicate: (_action, now, before) => now.coinConfigOverrides !== before.coinConfigOverrides,
    effect: (_action, { getState }) =>
      KovaConfig.setAllOverrides(coinConfigOverridesSelector(getState())),
  })
  try {
    const service = await connect()
    if (!service) return
    await service.activate()
    adopt(service)
    const refresh = () => fetchAndAdopt(service)
    void refresh()
    setInterval(refresh, REFRESH)
  } catch (error) {
    appLogger.error('the remote configuration cannot be read', undefined, error)
  }

  async function fetchAndAdopt(service: RemoteConfigService): Promise<void> {
    try {
      await service.fetch()
      if (await service.activate()) adopt(service)
    } catch (error) {
      appLogger.warn('the remote configuration is out of reach', error)
    }
  }

  function adopt(service: RemoteConfigService): void {
    KovaConfig.setProvider(new RemoteConfigValueReader(service))
    const values = Object.entries(service.getAll()).filter(
      ([key, value]) => key.startsWith('feature_') && value.getSource() === 'remote',
    )
    const remote = Object.fromEntries(values.map(([key, value]) => [key, readJson(value)]))
    setRemoteCopyValues(remote)
    const flags = featureIds.flatMap(id => {
      const value = remote[remoteFeatureKey(id)]
      return value === undefined ? [] : [[id, value]]
    })
    dispatch(setFlagSources({ remote: readFlagValues(Object.fromEntries(flags)) }))
  }
}

async function connectRemoteConfig(): Promise<RemoteConfigService | undefined> {
  const project = getRemoteConfigProjectSettings()
  if (!project) return undefined
  const { connectFirebase } = await import('./firebase.ts')
  return connectFirebase(project)
}

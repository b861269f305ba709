import { getEnv } from '#core/env/env.ts'
import { remoteConfigDefaults } from './config-defaults.ts'
import type { ConfigDefinition } from './config-definition.ts'
import { mergeConfig, withSafeKeys } from './merge-config.ts'

/** Gives the remote value of a key, or nothing when the remote configuration has none. */
export type ConfigProvider = {
  getValueByKey(key: string, definition: ConfigDefinition): unknown
}

let provider: ConfigProvider | undefined
let overrides: Record<string, unknown> = {}

/** The configuration of this process: built-in values, remote ones over them, overrides on top. */
export const KovaConfig = {
  get config() {
    return remoteConfigDefaults
  },

  setProvider(remote: ConfigProvider | undefined): void {
    provider = remote
  },

  setAllOverrides(values: Record<string, unknown>): void {
    overrides = withSafeKeys(values)
  },

  /** Nothing for a key that no layer has. */
  getValueByKey<Value = unknown>(key: string): Value | undefined {
    const definition = definitionOf(key)
    const remote = provider?.getValueByKey(key, definition)
    const override = Object.hasOwn(overrides, key) ? overrides[key] : undefined
    return mergeConfig(mergeConfig(definition.default, remote), override) as Value | undefined
  },
}

/** The built-in value with what this deployment sets, which may also be a key of its own. */
function definitionOf(key: string): ConfigDefinition {
  const known = Object.hasOwn(remoteConfigDefaults, key) ? remoteConfigDefaults[key] : undefined
  const deployment = getEnv('CONFIG_OVERRIDES')
  return {
    type: known?.type ?? 'object',
    default: mergeConfig(
      known?.default,
      Object.hasOwn(deployment, key) ? deployment[key] : undefined,
    ),
    description: known?.description ?? 'Set by the deployment',
  }
}

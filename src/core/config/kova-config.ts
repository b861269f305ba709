import { ownValue } from '#core/collections/own-value.ts'
import { getEnv } from '#core/env/env.ts'
import { remoteConfigDefaults } from './config-defaults.ts'
import type { ConfigDefinition } from './config-definition.ts'
import { isRecord, mergeConfig, withSafeKeys } from './merge-config.ts'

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
    const override = ownValue(overrides, key)
    return mergeConfig(mergeConfig(definition.default, remote), override) as Value | undefined
  },
}

/** The built-in value with what this deployment sets, which may also be a key of its own. */
function definitionOf(key: string): ConfigDefinition {
  const known = ownValue(remoteConfigDefaults, key)
  const deployment = ownValue(getEnv('CONFIG_OVERRIDES'), key)
  return {
    type: known?.type ?? 'object',
    default: mergeConfig(withoutForeignTracker(known?.default, deployment), deployment),
    description: known?.description ?? 'Set by the deployment',
  }
}

/** Whoever names a node or an explorer of his own has no part in the maker's service for fees. */
function withoutForeignTracker(builtIn: unknown, deployment: unknown): unknown {
  if (!isRecord(builtIn) || !isRecord(deployment)) return builtIn
  // A node's address alone only adds to what the maker's explorer answers.
  const isForeign = (name: string) =>
    name in deployment &&
    Object(mergeConfig(builtIn[name], deployment[name])).type !== Object(builtIn.gasTracker).type
  if (!isForeign('node') && !isForeign('explorer')) return builtIn
  const { gasTracker: _, ...own } = builtIn
  return own
}

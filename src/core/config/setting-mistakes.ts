import { ownValue } from '#core/collections/own-value.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { readsEnvValue } from '#core/env/env.ts'
import { hasScheme } from '#core/env/env-definition.ts'
import { remoteConfigDefaults } from './config-defaults.ts'
import { isRecord } from './merge-config.ts'

export type SettingMistake = {
  /** The name of the setting, and the way to the place within it. */
  place: string
  problem: 'json' | 'value' | 'address' | 'currency' | 'name' | 'kind'
  /** Why the text is no JSON, or what the value should be. */
  detail?: string
}

/**
 * What someone may have mistyped in the environment. It would stand aside in silence otherwise, or
 * fail much later. The families must have registered their configuration.
 */
export function findSettingMistakes(environment: Record<string, string>): SettingMistake[] {
  return Object.entries(environment).flatMap(([name, text]): SettingMistake[] => {
    if (!readsEnvValue(name, text)) return [{ place: name, ...explainRefusal(name, text) }]
    return name === 'CONFIG_OVERRIDES' ? checkOverrides(JSON.parse(text)) : []
  })
}

/** What would do in its place tells what was wanted. */
function explainRefusal(name: string, text: string): Omit<SettingMistake, 'place'> {
  if (readsEnvValue(name, `https://${text}`)) return { problem: 'address' }
  if (!readsEnvValue(name, '{}')) return { problem: 'value' }
  try {
    JSON.parse(text)
    return { problem: 'kind', detail: 'object' }
  } catch (error) {
    return { problem: 'json', detail: (error as Error).message }
  }
}

function checkOverrides(overrides: Record<string, unknown>): SettingMistake[] {
  return Object.entries(overrides).flatMap(([key, value]): SettingMistake[] => {
    const known = ownValue(remoteConfigDefaults, key)
    const [, currencyId] = /^config_currency_(.+)$/.exec(key) ?? []
    // Every network takes the settings that all have in common, also one without any of its own.
    if (known || (currencyId && findCryptoCurrencyById(currencyId))) {
      return checkValue(key, value, known?.default)
    }
    return [{ place: `CONFIG_OVERRIDES: ${key}`, problem: currencyId ? 'currency' : 'name' }]
  })
}

const addressName = /(node|uri|url|lcd|indexer|tracker|endpoint|validators)$/i

/** What the built-in value does not have may be anything. */
function checkValue(path: string, value: unknown, builtIn: unknown): SettingMistake[] {
  const place = `CONFIG_OVERRIDES: ${path}`
  if (value === null) return []
  if (isKnown(builtIn) && kindOf(value) !== kindOf(builtIn)) {
    return [{ place, problem: 'kind', detail: kindOf(builtIn) }]
  }
  if (isRecord(value)) {
    const parts = isRecord(builtIn) ? builtIn : {}
    return Object.entries(value).flatMap(([name, part]) =>
      checkValue(`${path}.${name}`, part, ownValue(parts, name)),
    )
  }
  const isAddress = typeof value === 'string' && addressName.test(path)
  return isAddress && value && !hasScheme(value) ? [{ place, problem: 'address' }] : []
}

const isKnown = (value: unknown) => value !== undefined && value !== null

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : typeof value)

import type { ConfigDefinition } from '#core/config/config-definition.ts'
import type { RemoteConfigService, RemoteValue } from './remote-config-service.ts'

/** Gives `KovaConfig` the remote values, and nothing where there is none. */
export class RemoteConfigValueReader {
  readonly #getValue: RemoteConfigService['getValue']

  constructor({ getValue }: Pick<RemoteConfigService, 'getValue'>) {
    this.#getValue = getValue
  }

  getValueByKey(key: string, { type }: Pick<ConfigDefinition, 'type'>): unknown {
    const value = this.#getValue(key)
    if (value.getSource() === 'static') return undefined
    if (type === 'string') return value.asString()
    if (type === 'number') return value.asNumber()
    if (type === 'boolean') return value.asBoolean()
    return readJson(value)
  }
}

export function readJson(value: Pick<RemoteValue, 'asString'>): unknown {
  const text = value.asString()
  if (!text) return undefined
  try {
    return JSON.parse(text)
  } catch (error) {
    console.error(`JSON.parse error: ${error}. Original string: ${text}`)
    return undefined
  }
}

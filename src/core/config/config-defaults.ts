import type { ConfigDefaults, ConfigDefinition } from './config-definition.ts'
import { deviceAppConfig } from './definitions/device-apps.ts'
import { generalConfig } from './definitions/general.ts'

/** Every known key. The chain families register those of their currencies. */
export const remoteConfigDefaults: ConfigDefaults = {
  ...generalConfig,
  ...deviceAppConfig,
}

/** Takes plain values by key. A getter among them is read anew each time. */
export function registerConfigDefaults(family: string, values: Record<string, unknown>): void {
  for (const key of Object.keys(values)) {
    remoteConfigDefaults[key] = {
      type: typeOf(values[key]),
      get default() {
        return values[key]
      },
      description: `Default of the family ${family}`,
    }
  }
}

function typeOf(value: unknown): ConfigDefinition['type'] {
  const type = typeof value
  return type === 'string' || type === 'number' || type === 'boolean' ? type : 'object'
}

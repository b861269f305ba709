import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { ConfigDefinition } from '../config-definition.ts'

export type DeviceAppConfig = {
  minVersion: string
  /** Models whose apps have versions of their own. */
  minVersionByModel?: Partial<Record<DeviceModelId, string>>
}

/** The oldest version of a device app that the wallet works with. */
export const deviceAppConfig = {
  config_pelloapp_aleo: deviceApp('Aleo', { minVersion: '1.1.0' }),
  config_pelloapp_canton: deviceApp('Canton', { minVersion: '2.9.1' }),
  config_pelloapp_cardano_ada: deviceApp('Cardano', {
    minVersion: '8.0.8',
    minVersionByModel: { pelloA: '7.1.4' },
  }),
  config_pelloapp_casper: deviceApp('Casper', { minVersion: '3.0.7' }),
  config_pelloapp_concordium: deviceApp('Concordium', { minVersion: '5.6.0' }),
  config_pelloapp_cosmos: deviceApp('Cosmos', { minVersion: '2.34.12' }),
  config_pelloapp_hedera: deviceApp('Hedera', { minVersion: '1.9.0' }),
  config_pelloapp_multiversx: deviceApp('MultiversX', { minVersion: '1.0.18' }),
}

function deviceApp(name: string, value: DeviceAppConfig): ConfigDefinition<DeviceAppConfig> {
  return { type: 'object', default: value, description: `${name}: oldest app that is supported` }
}

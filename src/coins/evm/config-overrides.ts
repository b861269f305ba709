import { isRecord } from '#core/config/merge-config.ts'
import { getEnv } from '#core/env/env.ts'

type ConfigRecord = Record<string, unknown>

/**
 * The configuration of an EVM currency with what the environment sets. To be read anew each time:
 * variables change while the wallet runs.
 */
export function applyEvmConfigEnvOverrides(config: unknown): ConfigRecord {
  if (!isRecord(config)) return {}
  const { node } = config
  const ownNode = isRecord(node) && node.type === 'taliso'
  return {
    ...config,
    ...(ownNode &&
      present({
        talisoExplorerUri: getEnv('EXPLORER'),
        talisoClientVersion: getEnv('TALISO_CLIENT_VERSION'),
        eip1559BaseFeeMultiplier: getEnv('EIP1559_BASE_FEE_MULTIPLIER'),
      })),
    ...present({ forceLegacyTransactions: getEnv('EVM_FORCE_LEGACY_TRANSACTIONS') }),
  }
}

function present(values: ConfigRecord): ConfigRecord {
  return Object.fromEntries(Object.entries(values).filter(([, value]) => Boolean(value)))
}

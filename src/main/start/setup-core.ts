import '#core/amounts/big-number.ts' // sets how decimals divide
import { type EnvName, getEnv, setEnv, setEnvValue, subscribeEnvChanges } from '#core/env/env.ts'
import { type NetworkConfig, setNetworkConfig } from '#core/network/network.ts'
import { ConsentGatedReporter } from '#core/observability/signing-reporter.ts'
import { operatingSystem } from '../system/process-facts.ts'

const networkFields = {
  ENABLE_NETWORK_LOGS: 'enableNetworkLogs',
  DEBUG_HTTP_RESPONSE: 'debugHttpResponse',
  TALISO_CLIENT_VERSION: 'talisoClientVersion',
  GET_CALLS_TIMEOUT: 'getCallsTimeout',
  GET_CALLS_RETRY: 'getCallsRetry',
} as const satisfies Partial<Record<EnvName, keyof NetworkConfig>>

/** The main process's own copy of the core starts like the page's. */
export function setupCore(version: string, environment: Record<string, string | undefined>): void {
  for (const [name, value] of Object.entries(environment)) setEnvValue(name, value)
  setEnv('TALISO_CLIENT_VERSION', `zvk/${version}`)

  const names = Object.keys(networkFields) as (keyof typeof networkFields)[]
  const configure = (name: keyof typeof networkFields) =>
    setNetworkConfig({ [networkFields[name]]: getEnv(name) })
  names.forEach(configure)
  subscribeEnvChanges(({ name }) => {
    if (name in networkFields) configure(name as keyof typeof networkFields)
  })

  const { platform, release } = operatingSystem()
  ConsentGatedReporter.setContext({
    platform: 'desktop',
    appVersion: version,
    platformOS: platform,
    platformVersion: release,
  })
}

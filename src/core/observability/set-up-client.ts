import { APP_VERSION } from '#core/env/app-version.ts'
import { type EnvName, getEnv, setEnv, subscribeEnvChanges } from '#core/env/env.ts'
import { type NetworkConfig, setNetworkConfig } from '#core/network/network.ts'
import { ConsentGatedReporter } from './signing-reporter.ts'

const networkFields = {
  ENABLE_NETWORK_LOGS: 'enableNetworkLogs',
  DEBUG_HTTP_RESPONSE: 'debugHttpResponse',
  TALISO_CLIENT_VERSION: 'talisoClientVersion',
  GET_CALLS_TIMEOUT: 'getCallsTimeout',
  GET_CALLS_RETRY: 'getCallsRetry',
} as const satisfies Partial<Record<EnvName, keyof NetworkConfig>>

/** How requests are sent and what services learn about this client. Page and main process need it. */
export function setUpClient(system: { platform: string; release: string }): void {
  setNetworkConfig({ pausesServices: true })
  setEnv('TALISO_CLIENT_VERSION', `zvk/${APP_VERSION}`)

  const names = Object.keys(networkFields) as (keyof typeof networkFields)[]
  const configure = (name: keyof typeof networkFields) =>
    setNetworkConfig({ [networkFields[name]]: getEnv(name) })
  names.forEach(configure)
  subscribeEnvChanges(({ name }) => {
    if (name in networkFields) configure(name as keyof typeof networkFields)
  })

  ConsentGatedReporter.setContext({
    platform: 'desktop',
    appVersion: APP_VERSION,
    platformOS: system.platform,
    platformVersion: system.release,
  })
}

import { APP_VERSION, GIT_COMMIT } from '#core/env/app-version.ts'
import { getEnv, isEnvDefault, listEnvNames } from '#core/env/env.ts'
import { defaultFeatureFlags, featureIds } from '#core/feature-flags/default-feature-flags.ts'
import { selectFeatureFlag } from '#core/feature-flags/feature-flags.ts'
import { observeCoinModuleCalls } from '#core/observability/coin-module-calls.ts'
import {
  resolveCoinObservabilityConfig,
  setCoinObservabilityConfigGetter,
} from '#core/observability/observability-config.ts'
import { observeTransactions } from '#core/observability/transaction-events.ts'
import { getOsSupport } from '#renderer/shell/bridge/os-support.ts'
import { startAppListening } from '#renderer/shell/store/listeners.ts'
import type { AppStore, RendererState } from '#renderer/shell/store/renderer-state.ts'
import { monitoringConsentSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { logCoinModuleCall, logTxBroadcast } from './coin-logs.ts'
import {
  type ConnectMonitoring,
  getMonitoringSettings,
  type InstallationFacts,
} from './monitoring-service.ts'
import { getRunningMonitoring, setRunningMonitoring } from './running-monitoring.ts'

const FIRST_CONTEXT = 5000
const LATER_CONTEXTS = 60_000

/** Monitoring starts once user and feature flag allow it, and rests while one of them does not. */
export function startMonitoring(store: AppStore, connect: ConnectMonitoring = loadDatadog): void {
  const isAllowed = () => isMonitoringAllowed(store.getState())
  let isStarting = false

  setCoinObservabilityConfigGetter(() =>
    resolveCoinObservabilityConfig({
      consentGranted: monitoringConsentSelector(store.getState()),
      datadogEnabled: selectFeatureFlag(store.getState(), 'zvkDatadog').enabled,
      coinObservability: selectFeatureFlag(store.getState(), 'coinObservability'),
    }),
  )
  observeCoinModuleCalls(logCoinModuleCall)
  observeTransactions(logTxBroadcast)
  startAppListening({
    predicate: (_action, now, before) => isMonitoringAllowed(now) !== isMonitoringAllowed(before),
    effect: follow,
  })
  follow()

  function follow(): void {
    getRunningMonitoring()?.setConsent(isAllowed())
    if (isAllowed() && !isStarting && !getRunningMonitoring()) void start()
  }

  async function start(): Promise<void> {
    isStarting = true
    try {
      const settings = getMonitoringSettings()
      if (!settings || !getOsSupport().supported) return
      const { datadogId } = store.getState().identities
      const service = await connect({
        settings,
        version: APP_VERSION,
        isAllowed,
        installationId: datadogId.exportDatadogIdForDatadog(),
        params: selectFeatureFlag(store.getState(), 'zvkDatadog').params ?? {},
      })
      setRunningMonitoring(service)
      setTimeout(updateContext, FIRST_CONTEXT)
      setInterval(updateContext, LATER_CONTEXTS)
    } catch (error) {
      console.error('Datadog Logs init failed', error)
    } finally {
      isStarting = false
    }
  }

  function updateContext(): void {
    if (isAllowed()) getRunningMonitoring()?.setContext(describeInstallation(store.getState()))
  }
}

function isMonitoringAllowed(state: RendererState): boolean {
  return monitoringConsentSelector(state) && selectFeatureFlag(state, 'zvkDatadog').enabled
}

/** What differs from a fresh installation. Texts stay here: they may hold keys and addresses. */
function describeInstallation(state: RendererState): InstallationFacts {
  const facts: InstallationFacts = { git_commit: GIT_COMMIT, process: 'renderer' }
  for (const name of listEnvNames()) {
    const value = getEnv(name)
    const isSwitch = typeof value === 'boolean' || typeof value === 'number'
    if (isSwitch && !isEnvDefault(name)) facts[`env_${name}`] = value
  }
  for (const id of featureIds) {
    const { enabled } = selectFeatureFlag(state, id)
    if (enabled !== defaultFeatureFlags[id].enabled) facts[`f_${id}`] = enabled
  }
  return facts
}

const loadDatadog: ConnectMonitoring = async options => {
  const { startDatadog } = await import('./datadog.ts')
  return startDatadog(options)
}

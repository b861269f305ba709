import { DASHBOARD_NAME } from '#device/commands/app-and-version.ts'
import { makeIntent } from '#device/intents/device-intent.ts'
import type {
  DeviceInitializationInput,
  DeviceInitializerConfig,
} from '#device/intents/ensure-app-ready.ts'
import type { ViewedIntent } from '#renderer/screens/device-intents/executor/executor-request.ts'
import {
  deriveOverOlderTransport,
  deriveWithSigner,
  echoContext,
  runTimer,
  uninstallApp,
} from './playground-jobs.ts'
import {
  CompatibilityView,
  EchoView,
  SignerView,
  TimerView,
  UninstallView,
} from './playground-views.tsx'

export const playgroundConnectionParams = { acceptedDeviceModelIds: [] }

const timer = { job: runTimer, component: TimerView }
const olderTransport = { job: deriveOverOlderTransport, component: CompatibilityView }
const signer = { job: deriveWithSigner, component: SignerView }
const uninstall = { job: uninstallApp, component: UninstallView }
const echo = { job: echoContext, component: EchoView }

export const makeEchoIntent = (): ViewedIntent => makeIntent(echo, undefined)

const needs = (appName: string): DeviceInitializationInput => ({
  appName,
  dependencies: [],
  requireLatestFirmware: false,
})
export const dashboardInput = needs(DASHBOARD_NAME)

/** In the order in which the orchestration goes through them. */
export const phases = [
  'timer',
  'legacy-transport-compat-get-address-eth',
  'legacy-transport-compat-get-address-btc',
  'dmk-get-address',
  'uninstall-eth',
  'uninstall-btc',
] as const
export type Phase = (typeof phases)[number]

export type PhaseConfig = {
  intent: ViewedIntent
  extraProps: object
  deviceInitializationInput: DeviceInitializationInput
}

const TICKS = 3

/** Each call makes a new intent, and so another run. */
export function getScenarioPhaseConfig(phase: Phase): PhaseConfig {
  const config = (
    intent: ViewedIntent,
    deviceInitializationInput: DeviceInitializationInput,
    extraProps = {},
  ) => ({ intent, deviceInitializationInput, extraProps })
  const remove = (appName: string) =>
    config(makeIntent(uninstall, { appName }), dashboardInput, { appName })

  switch (phase) {
    case 'timer':
      return config(makeIntent(timer, { tickCount: TICKS }), dashboardInput)
    case 'legacy-transport-compat-get-address-eth':
      return config(
        makeIntent(olderTransport, {
          currencyId: 'ethereum',
          path: "44'/60'/0'/0/0",
          derivationMode: '',
        }),
        needs('Ethereum'),
      )
    case 'legacy-transport-compat-get-address-btc':
      return config(
        makeIntent(olderTransport, {
          currencyId: 'bitcoin',
          path: "84'/0'/0'/0/0",
          derivationMode: 'native_segwit',
        }),
        needs('Bitcoin'),
      )
    case 'dmk-get-address':
      return config(makeIntent(signer, { derivationPath: "44'/60'/0'/0/0" }), needs('Ethereum'))
    case 'uninstall-eth':
      return remove('Ethereum')
    case 'uninstall-btc':
      return remove('Bitcoin')
  }
}

type Scenario = {
  title: string
  inputSummary: string
  input: DeviceInitializationInput
  initializerConfig?: DeviceInitializerConfig
}

export const initializationScenarios: readonly Scenario[] = [
  { title: 'Dashboard', inputSummary: 'No app', input: dashboardInput },
  { title: 'One app', inputSummary: 'The Ethereum app', input: needs('Ethereum') },
  {
    title: 'Two apps',
    inputSummary: 'The Exchange app, with Ethereum beside it',
    input: { ...needs('Exchange'), dependencies: ['Ethereum'] },
  },
  {
    title: 'Some unknown',
    inputSummary: 'The Ethereum app, with one beside it that does not exist',
    input: { ...needs('Ethereum'), dependencies: ['Nowhere'] },
    initializerConfig: { allowPartialDependencies: true },
  },
  {
    title: 'Latest firmware',
    inputSummary: 'The Ethereum app on the latest firmware',
    input: { ...needs('Ethereum'), requireLatestFirmware: true },
  },
]

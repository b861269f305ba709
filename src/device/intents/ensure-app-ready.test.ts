import { firstValueFrom, lastValueFrom } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { getEnv, setEnv } from '#core/env/env.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { approveQuestion, findQuestion } from '#tests/device-questions.ts'
import { resolveAppRequest } from '../connect-app/app-request.ts'
import { connectAppWithDmk } from '../connect-app/connect-app.ts'
import { type SandboxWithKit, startSandboxWithKit } from '../connect-app/sandbox-with-kit.ts'
import { classifyEnsureAppReadyFailure, type EnsureAppReadyState } from './app-ready-state.ts'
import { type DeviceInitializationInput, ensureAppReady } from './ensure-app-ready.ts'

let isOutdated = false
const evm = {
  family: 'evm',
  currencyIds: ['ethereum'],
  isDeviceAppOutdated: () => isOutdated,
  loadSetup: async () => ({
    async resolver(transport, { path }) {
      const reply = await transport.send(0xe0, 2, 0, 0, serializeDerivationPath(path))
      const address = new TextDecoder().decode(reply.slice(-42, -2))
      return { path, address: `0x${address}`, publicKey: '' }
    },
  }),
} as Partial<CoinModuleDescriptor> as CoinModuleDescriptor

let bench: SandboxWithKit
let sessionId: string
beforeEach(async () => {
  registerCoinModules([evm])
  bench = await startSandboxWithKit()
  const [device] = await firstValueFrom(bench.kit.listenToAvailableDevices())
  if (!device) throw new Error('no device')
  sessionId = await bench.kit.connect(device)
})
afterEach(async () => {
  KovaConfig.setAllOverrides({})
  await bench.kit.disconnect({ sessionId })
  await bench.stop()
})

// The first account of the phrase that the BIP-39 vectors begin with.
const ADDRESS = '0x9858EfFD232B4033E47d90003D41EC34EcaEda94'
const input: DeviceInitializationInput = {
  appName: 'Ethereum',
  dependencies: [],
  requireLatestFirmware: false,
  requiresDerivation: { currencyId: 'ethereum', derivationMode: '', path: "44'/60'/0'/0/0" },
  expectedAccount: { accountName: 'Savings', acceptableDerivedAddresses: [ADDRESS] },
}

function start(changes: Partial<DeviceInitializationInput> = {}) {
  const states: EnsureAppReadyState[] = []
  const request = { dmk: bench.kit, sessionId, input: { ...input, ...changes } }
  ensureAppReady(request).subscribe(state => states.push(state))
  const reach = (type: EnsureAppReadyState['type']) =>
    vi.waitFor(() => {
      const state = states.at(-1)
      if (state?.type !== type) throw new Error(`${type} expected, but ${JSON.stringify(state)}`)
      return state
    })
  return { states, reach }
}

test('a refusal can be taken back, and the session stays open', async () => {
  const { reach, states } = start()
  await reach('ConfirmOpenApp')
  await findQuestion(bench.device, 'Open Ethereum')
  bench.device.refuse()
  const refused = await reach('UserRefusedOnDevice')
  expect(classifyEnsureAppReadyFailure(refused, { flow: 'contacts' })).toEqual({
    failureType: 'UserRefusedOnDevice',
    countsAsFailure: false,
    flow: 'contacts',
  })
  if ('retry' in refused) refused.retry?.()
  await approveQuestion(bench.device, 'Open Ethereum')
  expect(await reach('Success')).toMatchObject({ context: { currentAppName: 'Ethereum' } })
  expect(states[0]).toEqual({ type: 'Loading' })
  expect(bench.kit.listConnectedDevices()).toHaveLength(1)
})

test('a service that was away is asked again', async () => {
  bench.device.configure({ answers: { answer: 'approve', after: 0 } })
  const address = getEnv('BASE_SOCKET_URL')
  setEnv('BASE_SOCKET_URL', 'ws://127.0.0.1:1')
  const bitcoin = { appName: 'Bitcoin', requiresDerivation: undefined, expectedAccount: undefined }
  const { reach } = start(bitcoin)
  const failed = await reach('Error')
  expect(failed).toMatchObject({ error: { name: 'ManagerServiceFailed' } })
  setEnv('BASE_SOCKET_URL', address)
  if ('retry' in failed) failed.retry?.()
  await reach('Success')
})

test('another seed is the wrong device for an account', async () => {
  bench.device.configure({ answers: { answer: 'approve', after: 0 } })
  const accountOfAnotherSeed = { accountName: 'Savings', acceptableDerivedAddresses: ['0x1'] }
  await start({ expectedAccount: accountOfAnotherSeed }).reach('WrongDeviceForAccount')
})

test('the user may go on with an outdated app, but only where there is a choice', async () => {
  bench.device.configure({ answers: { answer: 'approve', after: 0 } })
  isOutdated = true
  const { reach } = start()
  const warning = await reach('OutdatedAppWarning')
  if ('onContinue' in warning) warning.onContinue()
  await reach('Success')
  const request = resolveAppRequest({ appName: 'Ethereum' })
  const connecting = lastValueFrom(connectAppWithDmk()({ deviceId: '', request }))
  await expect(connecting).rejects.toMatchObject({
    name: 'OutdatedApp',
    managerAppName: 'Ethereum',
  })
  isOutdated = false
})

test('a session that is over is an error', async () => {
  await bench.kit.disconnect({ sessionId })
  const state = await start().reach('Error')
  expect(classifyEnsureAppReadyFailure(state)).toEqual({
    failureType: 'ConnectAppError',
    countsAsFailure: true,
    subError: 'DeviceSessionNotFound',
  })
})

test('the end of support is announced first, and then enforced', async () => {
  const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString()
  const setRule = (rule: object) =>
    KovaConfig.setAllOverrides({ config_device_deprecation: { pelloB: rule } })
  const deprecation = { flow: 'send', currencyName: 'Ethereum' } as const

  setRule({ supportEndDate: inDays(30), flows: ['send'], losesClearSigning: true })
  const warned = start({ deprecation })
  const warning = await warned.reach('DeviceDeprecatedNonBlocking')
  expect(warning).toMatchObject({ decision: { screenSequence: ['warning', 'clearSigning'] } })
  if ('onContinue' in warning) warning.onContinue()
  await approveQuestion(bench.device, 'Open Ethereum')
  await warned.reach('Success')
  await start({ deprecation: { ...deprecation, flow: 'receive' } }).reach('Success')

  setRule({ supportEndDate: inDays(-1) })
  await start({ deprecation }).reach('DeviceDeprecatedBlocking')
})

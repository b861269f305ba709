// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { expect, it, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { setFlagSources } from '#core/feature-flags/feature-flags.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { namedTestId } from '#core/observability/named-test-id.ts'
import type { BroadcastOutcome } from '#core/transactions/use-broadcast.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { createCoinModuleCallSampler } from './coin-module-call-sampler.ts'
import { logBroadcastResult } from './log-broadcast-result.ts'
import { saveMemoryLogs } from './memory-logs.ts'
import type { MonitoringService } from './monitoring-service.ts'
import { scrubEvent } from './scrub-event.ts'
import { startMonitoring } from './start-monitoring.ts'

const outcome: BroadcastOutcome = {
  status: 'failure',
  appVersion: '4.26.0',
  currencyId: 'bitcoin',
  family: 'bitcoin',
  isTestnet: false,
  isSendMax: false,
}

it('starts with consent and flag, rests without, and reports broadcasts without their contents', async () => {
  startFakeMainProcess()
  setEnv('MONITORING_CLIENT', { clientToken: 'token', applicationId: 'application' })
  const service = {
    log: vi.fn(),
    setContext: vi.fn(),
    setConsent: vi.fn(),
  } satisfies MonitoringService
  const connect = vi.fn(async () => service)
  const store = createStore()
  startMonitoring(store, connect)
  store.dispatch(updateSettings({ reportErrors: true }))
  logBroadcastResult(outcome)
  expect(connect).not.toHaveBeenCalled()
  expect(namedTestId('account-row', 'Savings')).toBe('account-row-Savings')

  store.dispatch(setFlagSources({ remote: { zvkDatadog: { enabled: true } } }))
  await vi.waitFor(() => expect(connect).toHaveBeenCalledOnce())
  expect(namedTestId('account-row', 'Savings')).toBe('account-row')
  const address = 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kv8f3t4'
  const error = Object.assign(new Error(`no funds on ${address}`), {
    status: 400,
    url: `/${address}`,
  })
  error.cause = error
  logBroadcastResult({ ...outcome, error })
  const [level, message, fields, reported] = service.log.mock.calls[0] ?? []
  expect([level, message, fields.errorContext]).toEqual([
    'error',
    'broadcast_failure',
    { status: 400, url: '[id]' },
  ])
  expect(reported.stack).toMatch(/^Error: no funds on \[id\]\n\s+at /)
  expect(JSON.stringify([fields, reported.stack])).not.toContain(address)

  store.dispatch(updateSettings({ reportErrors: false }))
  await vi.waitFor(() => expect(service.setConsent).toHaveBeenLastCalledWith(false))
})

it('takes accounts, addresses and folders out of what the monitoring collects by itself', () => {
  const event = {
    view: {
      url: 'https://app.wallet.internal/index.html?dataDirectory=/home/alice#/account/4f0c-1/tokens?x=1',
      referrer: 'https://app.wallet.internal/index.html?dataDirectory=/home/alice',
    },
    resource: { url: 'https://explorer.example/address/bc1qxyz?from=2' },
    action: { target: { name: "Alice's savings" } },
    error: { message: 'no 0xabc1', stack: 'TypeError: no 0xabc1\n    at send (app.js:1:2)' },
  }
  scrubEvent(event)
  expect(event).toEqual({
    view: {
      url: 'https://wallet/#/account/[id]/tokens',
      name: '/account/[id]/tokens',
      referrer: '',
    },
    resource: { url: 'https://explorer.example' },
    action: { target: { name: '' } },
    error: { message: 'no [id]', stack: 'no [id]\n    at send (app.js:1:2)' },
  })
})

it('reports errors without what nodes say in their causes, and records no screen', async () => {
  const logged = vi.spyOn(console, 'error').mockReturnValue()
  const { startDatadog } = await import('./datadog.ts') // which listens to the console from now on
  const sent: string[] = []
  navigator.sendBeacon = (_address, data) => sent.push(String(data)) > 0
  const fromAfar = {
    sessionSamplingRate: 100,
    sessionReplaySampleRate: 100,
    defaultPrivacyLevel: 'allow',
  }
  const monitoring = startDatadog({
    settings: { clientToken: 'token', applicationId: 'application', proxy: 'https://events.test/' },
    version: '4.26.0',
    isAllowed: () => true,
    installationId: 'installation',
    params: fromAfar,
  })
  const address = 'rPEPPER7kfTD9w2To4CQk6UCfuHM9c6GDY'
  console.error(new Error('sync failed', { cause: { request: { account: address } } }))
  await vi.waitFor(() => {
    // What has gathered is sent as the page closes.
    dispatchEvent(Object.assign(new Event('beforeunload'), { __ddIsTrusted: true }))
    expect(sent.join()).toContain('sync failed')
  })
  expect(sent.join()).not.toContain(address)
  expect(sent.join()).toContain('"session_replay_sample_rate":0')
  expect(sent.join()).toContain('"replay_level":"mask"')
  monitoring.setConsent(false)
  logged.mockRestore()
})

const success = { network: 'near', durationMs: 1, status: 'success' } as const
const failure = { ...success, status: 'failure', errorName: 'NetworkDown' } as const

it('records every transaction, a share of the runs with their syncs, and few equal failures', () => {
  const config = { includeSyncPath: true, syncPathSampleRate: 0.1, maxFailuresPerKey: 2 }
  let now = 0
  const create = (changes: object, draw: number) =>
    createCoinModuleCallSampler(() => ({ ...config, ...changes }), {
      random: () => draw,
      clock: () => now,
    })
  const quiet = create({}, 0.5)
  expect(quiet({ ...success, method: 'broadcast' })).toBe(true)
  expect(quiet({ ...success, method: 'getBalance' })).toBe(false)
  expect(create({}, 0.05)({ ...success, method: 'getBalance' })).toBe(true)
  expect(create({ includeSyncPath: false }, 0)({ ...success, method: 'getBalance' })).toBe(false)

  const fail = () => quiet({ ...failure, method: 'getBalance' })
  expect([fail(), fail(), fail()]).toEqual([true, true, false])
  expect(quiet({ ...failure, method: 'lastBlock' })).toBe(true)
  now = 3_600_000
  expect(fail()).toBe(true)
})

it('writes readable logs, and says when they could not be saved', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const save = vi.fn((_request: unknown, _logs: string) => 'failed')
  startFakeMainProcess({ 'save-logs': save })
  appLogger.log('sent', { apdu: Uint8Array.of(0xe0, 0x01) })
  await saveMemoryLogs({ options: {} })
  expect(JSON.parse(save.mock.calls[0]?.[1] ?? '').at(-1).data.apdu).toEqual({
    hex: '0xe001',
    readableHex: 'e0 01',
    value: '224,1',
  })
  expect(warn).toHaveBeenCalledWith('Failed to save logs: the file could not be written')
})

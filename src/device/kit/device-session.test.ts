import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { getAppAndVersionCommand } from '../commands/app-and-version.ts'
import { isKitError } from '../commands/command-errors.ts'
import { type ApduScript, ScriptedDevice } from '../transports/scripted-device.ts'
import { DeviceManagementKit } from './device-management-kit.ts'
import type { SessionJob, SessionJobTools } from './session-access.ts'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

const PING = 'b001000000'
const ON_DASHBOARD = '01054f534d415205322e322e300100' + '9000'
const answerPing: ApduScript = apdu => (apdu === PING ? ON_DASHBOARD : '9000')

async function connect(script: ApduScript, modelId?: DeviceModelId) {
  const device = new ScriptedDevice(script, modelId)
  const kit = new DeviceManagementKit()
  kit.addTransport(device)
  const [found] = await new Promise<Parameters<typeof kit.connect>>(resolve =>
    kit.listenToAvailableDevices().subscribe(([first]) => first && resolve([first])),
  )
  const sessionId = await kit.connect(found)
  const statuses: string[] = []
  let ended = false
  kit.getDeviceSessionState({ sessionId }).subscribe({
    next: ({ deviceStatus }) => deviceStatus !== statuses.at(-1) && statuses.push(deviceStatus),
    complete: () => {
      ended = true
    },
  })
  const send = (hex: string) => kit.sendApdu({ sessionId, apdu: Uint8Array.from([Number(hex)]) })
  return { device, kit, sessionId, statuses, hasEnded: () => ended, send }
}

/** A device that waits for its user on the given request. */
function waitingOn(request: string) {
  let press = () => {}
  const script: ApduScript = apdu =>
    apdu === request
      ? new Promise(resolve => {
          press = () => resolve('9000')
        })
      : answerPing(apdu)
  return { script, press: () => press() }
}

function job(run: (tools: SessionJobTools) => Promise<unknown>): SessionJob<string> {
  return {
    name: 'test',
    stopped: 'stopped',
    run: async (tools, emit) => {
      emit('started')
      emit(JSON.stringify(await run(tools)))
    },
  }
}

test('commands, jobs and pings go one after the other', async () => {
  const { script, press } = waitingOn('01')
  const { device, kit, sessionId, send } = await connect(script)
  const first = send('1')
  kit.executeDeviceAction({
    sessionId,
    deviceAction: job(async tools => {
      await tools.device.sendApdu(Uint8Array.of(2))
      await new Promise(resolve => setTimeout(resolve, 3000))
      return Promise.all([3, 4].map(byte => tools.device.sendApdu(Uint8Array.of(byte))))
    }),
  })
  const last = send('5')
  await vi.advanceTimersByTimeAsync(5000)
  expect(device.received).toEqual(['01'])
  press()
  await first
  await vi.advanceTimersByTimeAsync(3500)
  await last
  expect(device.received).toEqual(['01', '02', '03', '04', '05', PING])
})

test.each([
  ['pelloB', 4],
  ['pelloA', 2],
] as const)(
  'an idle %s is asked for a sign of life %i times in 4 seconds',
  async (model, times) => {
    const { device } = await connect(answerPing, model)
    await vi.advanceTimersByTimeAsync(4000)
    expect(device.received).toEqual(Array(times).fill(PING))
  },
)

test('the state follows the device: dashboard, lock, and a user who takes time', async () => {
  let reply = ON_DASHBOARD
  const { script, press } = waitingOn('01')
  const { kit, sessionId, statuses, send } = await connect(apdu =>
    apdu === PING ? reply : script(apdu),
  )
  await vi.advanceTimersByTimeAsync(1000)
  const state = vi.fn()
  kit.getDeviceSessionState({ sessionId }).subscribe(state)
  expect(state.mock.calls[0]?.[0]).toMatchObject({
    sessionStateType: 'Ready',
    currentApp: { name: 'OSMAR', version: '2.2.0' },
    firmwareVersion: { os: '2.2.0' },
  })
  reply = '5515'
  await vi.advanceTimersByTimeAsync(1000)
  reply = ON_DASHBOARD
  await vi.advanceTimersByTimeAsync(1000)
  const asked = send('1')
  await vi.advanceTimersByTimeAsync(2000)
  press()
  await asked
  expect(statuses).toEqual(['CONNECTED', 'LOCKED', 'CONNECTED', 'BUSY', 'CONNECTED'])
})

test('a cancelled job stops at once, and the next one waits for the open question', async () => {
  const { script, press } = waitingOn('01')
  const { device, kit, sessionId, send } = await connect(script)
  let refused: unknown
  const running = kit.executeDeviceAction({
    sessionId,
    deviceAction: job(async tools => {
      await tools.device.sendApdu(Uint8Array.of(1))
      refused = await tools.device.sendApdu(Uint8Array.of(2))
    }),
  })
  const queued = kit.executeDeviceAction({ sessionId, deviceAction: job(async () => 'never') })
  const states: string[] = []
  running.observable.subscribe({ next: s => states.push(s), complete: () => states.push('end') })
  const next = send('3')
  await vi.advanceTimersByTimeAsync(10)
  running.cancel()
  queued.cancel()
  expect(states).toEqual(['started', 'stopped', 'end'])
  await vi.advanceTimersByTimeAsync(10)
  expect(device.received).toEqual(['01'])
  press()
  await next
  expect(device.received).toEqual(['01', '03'])
  expect(refused).toMatchObject({ error: { _tag: 'DeviceActionStoppedError' } })
  const queuedStates: string[] = []
  queued.observable.subscribe(state => queuedStates.push(state))
  expect(queuedStates).toEqual(['stopped'])
})

test('a device that is pulled out ends everything that waits for it', async () => {
  const { device, kit, sessionId, statuses, hasEnded, send } = await connect(waitingOn('01').script)
  const running = send('1')
  const waiting = [send('2'), kit.sendCommand({ sessionId, command: getAppAndVersionCommand })]
  await vi.advanceTimersByTimeAsync(10)
  device.unplug()
  expect(await running).toMatchObject({ error: { _tag: 'DeviceDisconnectedWhileSendingError' } })
  await vi.advanceTimersByTimeAsync(6000)
  const results = await Promise.all(waiting)
  expect(results.map(result => 'error' in result && result.error._tag)).toEqual(
    Array(2).fill('DeviceDisconnectedBeforeSendingApdu'),
  )
  expect(statuses).toEqual(['CONNECTED', 'NOT_CONNECTED'])
  expect(hasEnded()).toBe(true)
  expect(await send('4')).toMatchObject({ error: { _tag: 'DeviceSessionNotFound' } })
})

test('a session survives the restart of its device', async () => {
  const { device, kit, sessionId, statuses, send } = await connect(answerPing)
  device.unplug()
  const waiting = send('1')
  await vi.advanceTimersByTimeAsync(3000)
  device.plug()
  await vi.advanceTimersByTimeAsync(500)
  expect(await waiting).toHaveProperty('data')
  expect(statuses).toEqual(['CONNECTED', 'NOT_CONNECTED', 'CONNECTED'])
  expect(kit.listConnectedDevices()).toMatchObject([{ sessionId, id: 'scripted-2' }])
})

test('a reply without a status word is an error of its own', async () => {
  const { send } = await connect(() => '90')
  const result = await send('1')
  expect('error' in result && isKitError(result.error) && result.error._tag).toBe(
    'InvalidDeviceResponseError',
  )
})

test('a session closes with its last user', async () => {
  const { kit, sessionId, hasEnded } = await connect(answerPing)
  const [device] = kit.listConnectedDevices()
  expect(device && (await kit.connect(device))).toBe(sessionId)
  await kit.disconnect({ sessionId })
  expect(hasEnded()).toBe(false)
  await kit.disconnect({ sessionId })
  expect(hasEnded()).toBe(true)
  expect(kit.listConnectedDevices()).toEqual([])
})

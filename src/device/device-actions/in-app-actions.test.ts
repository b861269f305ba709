import { bytesToHex } from '@noble/hashes/utils.js'
import { firstValueFrom } from 'rxjs'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { NetworkDown } from '#core/network/network-errors.ts'
import { createDevice, type SandboxDevice } from '#sandbox/device/device.ts'
import { serveDevice } from '#sandbox/http/device-server.ts'
import { type Listener, listen } from '#sandbox/http/listen.ts'
import { ApduBuilder } from '../apdu/apdu-builder.ts'
import { getAppAndVersionCommand } from '../commands/app-and-version.ts'
import { toKitError } from '../commands/command-errors.ts'
import { defineCommand, required } from '../commands/define-command.ts'
import { appStatusErrors } from '../commands/status-errors.ts'
import { DeviceManagementKit } from '../kit/device-management-kit.ts'
import { createEmulatorTransport } from '../transports/emulator-transport.ts'
import { ScriptedDevice } from '../transports/scripted-device.ts'
import { actionOutput } from './action-output.ts'
import { createAppSigner } from './app-signer.ts'
import { UserInteractionRequired } from './device-action.ts'
import { toWalletError } from './wallet-error.ts'

const errors = appStatusErrors('EchoError', { '6985': 'The user refused' })
const askUser = defineCommand({
  name: 'askUser',
  apdu: new ApduBuilder({ cla: 0xe0, ins: 0x42, p1: 0, p2: 0 }).build(),
  errors,
  read: reply => required(reply.extract8BitUInt()),
})

let device: SandboxDevice
let server: Listener
let kit: DeviceManagementKit
let sessionId: string

beforeEach(async () => {
  device = createDevice([
    {
      name: 'Echo',
      version: '1.0.0',
      open:
        ({ confirm }) =>
        async () => {
          await confirm('Echo')
          return Uint8Array.of(42)
        },
    },
    { name: 'Other', version: '1.0.0', open: () => () => undefined },
  ])
  device.configure({ apps: ['Echo', 'Other'], answers: { answer: 'approve', after: 0 } })
  server = await listen(serveDevice(device))
  kit = new DeviceManagementKit()
  kit.addTransport(createEmulatorTransport(`http://127.0.0.1:${server.port}`))
  const [found] = await firstValueFrom(kit.listenToAvailableDevices())
  if (!found) throw new Error('no device')
  sessionId = await kit.connect(found)
})
afterEach(async () => {
  await kit.disconnect({ sessionId })
  await server.stop()
})

function start(skipOpenApp = false) {
  const { VerifyAddress } = UserInteractionRequired
  const action = createAppSigner({ dmk: kit, sessionId }, 'Echo').sendCommand(askUser, {
    requiredUserInteraction: VerifyAddress,
    skipOpenApp,
  })
  const interactions: string[] = []
  action.observable.subscribe(state => {
    if (state.status === 'Pending')
      interactions.push(state.intermediateValue.requiredUserInteraction)
  })
  return { action, interactions }
}

test('the app is opened, also over another one, and the user is told what to do', async () => {
  const first = start()
  expect(await actionOutput(first.action)).toBe(42)
  expect(first.interactions.filter(name => name !== 'None')).toEqual([
    'ConfirmOpenApp',
    'VerifyAddress',
  ])
  expect(await actionOutput(start(true).action)).toBe(42)

  const other = createAppSigner({ dmk: kit, sessionId }, 'Other')
  const running = other.sendCommand(getAppAndVersionCommand, { requiredUserInteraction: 'None' })
  expect(await actionOutput(running)).toMatchObject({ name: 'Other', version: '1.0.0' })
})

test('a locked device is waited for', async () => {
  device.lock()
  const { action, interactions } = start()
  await expect.poll(() => interactions.at(-1)).toBe('UnlockDevice')
  device.unlock()
  expect(await actionOutput(action)).toBe(42)
})

test('refusals reach the wallet as its own errors', async () => {
  device.configure({ answers: { answer: 'refuse', after: 0 } })
  await expect(actionOutput(start().action)).rejects.toMatchObject({ name: 'UserRefusedOnDevice' })

  device.configure({ answers: { answer: 'approve', after: 0 } })
  await actionOutput(start().action)
  device.configure({ answers: { answer: 'refuse', after: 0 } })
  class UserRefusedAddress extends Error {}
  await expect(
    actionOutput(start(true).action, { '6985': UserRefusedAddress }),
  ).rejects.toBeInstanceOf(UserRefusedAddress)
  device.lock()
  await expect(actionOutput(start(true).action)).rejects.toMatchObject({
    name: 'LockedDeviceError',
  })
})

test('only a lost connection is called one', async () => {
  // Somebody has closed the app.
  await expect(actionOutput(start(true).action)).rejects.toMatchObject({
    name: 'TransportStatusError',
    statusCode: 0x6d00,
  })
  // A service was asked while the device was at work.
  expect(toWalletError(toKitError(new NetworkDown()))).toBeInstanceOf(NetworkDown)
  expect(toWalletError(toKitError(new Error('odd')))).toMatchObject({ name: 'TransportError' })
})

test('unplugging ends an action that waits for its user', async () => {
  device.configure({ answers: 'buttons' })
  const { action, interactions } = start()
  await expect.poll(() => interactions.at(-1)).toBe('ConfirmOpenApp')
  device.unplug()
  await expect(actionOutput(action)).rejects.toMatchObject({
    name: 'DisconnectedDeviceDuringOperation',
  })
})

test('an app also opens on a device that restarts its USB side for it', async () => {
  const running = (name: string) =>
    `01${[name, '1.0'].map(text => `0${text.length}${bytesToHex(new TextEncoder().encode(text))}`).join('')}9000`
  let app = 'OSMAR'
  const scripted = new ScriptedDevice(apdu => {
    if (apdu === 'b001000000') return running(app)
    if (apdu.startsWith('e0d8')) {
      app = 'Echo'
      setTimeout(() => scripted.unplug(), 10)
      setTimeout(() => scripted.plug(), 100)
    }
    return apdu.startsWith('e042') ? '079000' : '9000'
  })
  const [found] = await firstValueFrom(scripted.listenToAvailableDevices())
  if (!found) throw new Error('no device')
  kit.addTransport(scripted)
  const session = { dmk: kit, sessionId: await kit.connect(found) }
  const action = createAppSigner(session, 'Echo').sendCommand(askUser, {
    requiredUserInteraction: 'None',
  })
  expect(await actionOutput(action)).toBe(7)
  await kit.disconnect(session)
})

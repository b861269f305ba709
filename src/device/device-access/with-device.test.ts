import { bytesToHex } from '@noble/hashes/utils.js'
import { firstValueFrom, from, NEVER, of } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createAppClient } from '../device-actions/app-signer.ts'
import type { DeviceTask } from '../device-actions/in-app-actions.ts'
import { DeviceManagementKit } from '../kit/device-management-kit.ts'
import { setDeviceManagementKit } from '../kit/shared-kit.ts'
import { createAddressResolver, createSignerContext } from '../signers/signer-context.ts'
import { type ApduScript, ScriptedDevice } from '../transports/scripted-device.ts'
import { isDmkTransport } from './kit-adapter.ts'
import { getDeviceInfo, loadPkiCertificate } from './os-requests.ts'
import { isDisconnectError } from './transport-errors.ts'
import { withDevice } from './with-device.ts'

let kit: DeviceManagementKit

function usePlugged(script: ApduScript): ScriptedDevice {
  const device = new ScriptedDevice(script)
  kit.addTransport(device)
  return device
}

beforeEach(() => {
  vi.useFakeTimers()
  kit = new DeviceManagementKit()
  setDeviceManagementKit(kit)
})
afterEach(() => {
  vi.useRealTimers()
})

const later = (reply: string) => new Promise<string>(resolve => setTimeout(resolve, 500, reply))

test('jobs have the device one after the other, without pings, and leave it in the end', async () => {
  const device = usePlugged(() => later('9000'))
  const context = createSignerContext(transport => transport)
  const job = (ins: number) =>
    context('', async transport => {
      await transport.send(0xe0, ins, 0, 0)
      await new Promise(resolve => setTimeout(resolve, 2500))
      await transport.send(0xe0, ins, 1, 0, Uint8Array.of(9))
      return isDmkTransport(transport)
    })
  const jobs = Promise.all([job(1), job(2)])
  await vi.advanceTimersByTimeAsync(7000)
  expect(await jobs).toEqual([true, true])
  expect(device.received).toEqual(['e001000000', 'e00101000109', 'e002000000', 'e00201000109'])
  await vi.advanceTimersByTimeAsync(2000)
  expect(kit.listConnectedDevices()).toEqual([])
})

test('who leaves in the middle frees the device, and the job can send nothing more', async () => {
  const device = usePlugged(() => '9000')
  const sent: Promise<unknown>[] = []
  const left = withDevice('')(transport => {
    sent.push(
      new Promise(resolve => setTimeout(resolve, 100)).then(() => transport.send(1, 1, 0, 0)),
    )
    return NEVER
  }).subscribe()
  const next = vi.fn()
  withDevice('')(() => of('next')).subscribe(next)
  await vi.advanceTimersByTimeAsync(50)
  expect(next).not.toHaveBeenCalled()
  left.unsubscribe()
  await vi.advanceTimersByTimeAsync(0)
  expect(next).toHaveBeenCalledWith('next')
  const refused = expect(sent[0]).rejects.toThrow('no longer has the device')
  await vi.advanceTimersByTimeAsync(100)
  await refused
  expect(device.received).toEqual([])
})

test('who gives up a signer frees the device, and what the signer began ends there', async () => {
  const device = usePlugged(() => later('9000'))
  const sendTwice: DeviceTask<void> = async access => {
    await access.sendApdu(Uint8Array.of(0xe0, 1, 0, 0, 0))
    await access.sendApdu(Uint8Array.of(0xe0, 2, 0, 0, 0))
    return { data: undefined }
  }
  const leaving = new AbortController()
  const context = createSignerContext(transport => createAppClient(transport, { cla: 0xe0 }))
  const left = context('', app => app.runTask('two', sendTwice, 'None'), undefined, leaving.signal)
  const next = context('', async () => 'next')
  await vi.advanceTimersByTimeAsync(100)
  leaving.abort()
  await expect(left).rejects.toMatchObject({ name: 'AbortError' })
  expect(await next).toBe('next')
  await vi.advanceTimersByTimeAsync(500)
  expect(device.received).toEqual(['e001000000'])
})

test('failures have names that screens know', async () => {
  const opening = vi.fn()
  withDevice('', { openTimeoutMs: 300 })(() => of(1)).subscribe({ error: opening })
  await vi.advanceTimersByTimeAsync(300)
  expect(opening.mock.calls[0]?.[0]).toMatchObject({ name: 'CantOpenDevice' })

  const replies: Record<string, string> = {
    e001000000: '5515',
    e002000000: '6985',
    e003000000: '90',
  }
  const device = usePlugged(apdu => replies[apdu] ?? later('9000'))
  const failure = (ins: number) =>
    createSignerContext(transport => transport)('', transport =>
      transport.send(0xe0, ins, 0, 0),
    ).catch(error => error)
  expect(await failure(1)).toMatchObject({ name: 'LockedDeviceError' })
  expect(await failure(2)).toMatchObject({ name: 'TransportStatusError', statusCode: 0x6985 })
  expect(await failure(3)).toMatchObject({ name: 'TransportError' })
  const unplugged = failure(4)
  await vi.advanceTimersByTimeAsync(100)
  device.unplug()
  expect(isDisconnectError(await unplugged)).toBe(true)
})

test('a device that is gone ends the job that has it and the one that waits', async () => {
  const device = usePlugged(() => '9000')
  const errors = [vi.fn(), vi.fn()]
  for (const error of errors) withDevice('')(() => NEVER).subscribe({ error })
  await vi.advanceTimersByTimeAsync(100)
  device.unplug()
  await vi.advanceTimersByTimeAsync(6000)
  for (const error of errors) {
    expect(error.mock.calls[0]?.[0]).toMatchObject({ name: 'DisconnectedDeviceDuringOperation' })
    expect(isDisconnectError(error.mock.calls[0]?.[0])).toBe(true)
  }
})

test('of the guarded calls of an app client one runs at a time', async () => {
  usePlugged(() => later('9000'))
  const outcomes = createSignerContext(transport => {
    const client = {
      getAddress: () => transport.send(0xe0, 2, 0, 0),
      sign: () => transport.send(0xe0, 4, 0, 0),
    }
    transport.decorateAppAPIMethods(client, ['getAddress', 'sign'], 'KEY')
    return client
  })('', async client => {
    const together = await Promise.allSettled([client.getAddress(), client.sign()])
    return [...together, ...(await Promise.allSettled([client.sign()]))]
  })
  await vi.advanceTimersByTimeAsync(1000)
  expect(await outcomes).toMatchObject([
    { status: 'fulfilled' },
    { status: 'rejected', reason: { name: 'TransportRaceCondition' } },
    { status: 'fulfilled' },
  ])
})

test('what a family writes over its signer context also runs on an open transport', async () => {
  usePlugged(apdu => `${apdu.slice(0, 4)}9000`)
  const resolver = createAddressResolver(
    transport => ({ read: (ins: number) => transport.send(0xe0, ins, 0, 0) }),
    context => (deviceId, ins: number) =>
      context(deviceId, async signer => bytesToHex(await signer.read(ins))),
  )
  const address = firstValueFrom(withDevice('')(transport => from(resolver(transport, 7))))
  expect(await address).toBe('e0079000')
})

test('the system tells its versions and takes certificates', async () => {
  const fields = ['05322e322e30', '04ac000a03', '03352e30', '03302e34', '0101', '0103', '0100']
  const device = usePlugged(apdu =>
    apdu === 'e001000000' ? `33000004${fields.join('')}9000` : '9000',
  )
  const context = createSignerContext(transport => transport)
  expect(await context('', getDeviceInfo)).toEqual({
    version: '2.2.0',
    mcuVersion: '5.0',
    bootloaderVersion: '0.4',
    hardwareVersion: 1,
    targetId: 0x33000004,
    languageId: 3,
    isBootloader: false,
    isOSU: false,
    isRecoveryMode: false,
    onboarded: true,
    pinValidated: true,
  })
  await context('', transport => loadPkiCertificate(transport, 'COIN_META', 'aabb', 'cc'))
  expect(device.received.at(-1)).toBe('b006080005aabb1501cc')
})

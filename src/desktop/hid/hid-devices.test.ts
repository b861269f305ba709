import { EventEmitter } from 'node:events'
import type { Device, HIDAsync } from 'node-hid'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { PageIpc } from '../page-ipc.ts'
import { createHidDevices, type HidDevices } from './hid-devices.ts'
import { installWebHid } from './install-web-hid.ts'

const VENDOR = 0x1234
const wallet = { path: '/dev/1', vendorId: VENDOR, productId: 1, product: 'W', usagePage: 0xffa0 }
const plugged: Partial<Device>[] = []
const written: number[][] = []
const port = Object.assign(new EventEmitter(), {
  write: async (report: number[]) => written.push(report),
  close: async () => {},
})
const library = {
  devicesAsync: async () => [...plugged] as Device[],
  HIDAsync: { open: async () => port as unknown as HIDAsync },
}

// The part of WebHID that Node's types lack.
type Hid = EventTarget & { getDevices(): Promise<HidDevice[]> }
type HidDevice = EventTarget & {
  productName: string
  opened: boolean
  open(): Promise<void>
  sendReport(id: number, data: Uint8Array): Promise<void>
}

let devices: HidDevices
let hid: Hid

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('navigator', {})
  const listeners = new Map<string, (...args: unknown[]) => void>()
  const ipc: PageIpc = {
    invoke: (channel, ...args) => devices.handle(channel, args),
    on: (channel, listener) => {
      listeners.set(channel, listener)
      return () => {}
    },
    untilListsRead: async () => undefined,
  }
  devices = createHidDevices(
    [VENDOR],
    (channel, ...args) => listeners.get(channel)?.(...args),
    async () => library,
  )
  installWebHid(ipc)
  hid = (navigator as unknown as { hid: Hid }).hid
})

afterEach(async () => {
  await devices.stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

function noteChanges(): string[] {
  const changes: string[] = []
  hid.addEventListener('connect', () => changes.push('connect'))
  hid.addEventListener('disconnect', () => changes.push('disconnect'))
  return changes
}

test('shows the page only devices of the given maker, and no keyboards or security keys', async () => {
  plugged.splice(0, 9, wallet, { ...wallet, path: '/dev/2', vendorId: 9 })
  plugged.push({ ...wallet, path: '/dev/3', usagePage: 0xf1d0 })
  expect((await hid.getDevices()).map(({ productName }) => productName)).toEqual(['W'])
})

test('exchanges reports and tells when the device comes and goes', async () => {
  plugged.splice(0)
  const changes = noteChanges()
  await hid.getDevices()
  plugged.push(wallet)
  await vi.advanceTimersByTimeAsync(600)

  const [device] = (await hid.getDevices()) as [HidDevice]
  const reports: number[] = []
  device.addEventListener('inputreport', event => {
    reports.push((event as Event & { data: DataView }).data.getUint8(1))
  })
  await device.open()
  await device.sendReport(0, new Uint8Array([7, 8]))
  expect(written).toEqual([[0, 7, 8]])
  port.emit('data', Buffer.from([1, 255]))
  expect(reports).toEqual([255])

  port.emit('error', new Error('could not read from HID device'))
  await vi.advanceTimersByTimeAsync(600)
  expect(changes).toEqual(['connect', 'disconnect', 'connect'])
  expect(device.opened).toBe(false)
})

test('tells everybody of a device that somebody finds between two looks', async () => {
  plugged.splice(0)
  const changes = noteChanges()
  await hid.getDevices()
  plugged.push(wallet)
  expect(await hid.getDevices()).toHaveLength(1)
  plugged.splice(0)
  expect(await hid.getDevices()).toHaveLength(0)
  expect(changes).toEqual(['connect', 'disconnect'])
})

import { bytesToHex } from '@noble/hashes/utils.js'
import fc from 'fast-check'
import { firstValueFrom } from 'rxjs'
import { expect, test, vi } from 'vitest'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { createHidReplyReader, toHidFrames } from './hid-frames.ts'
import type { HidEvent, HidReportEvent, WebHid, WebHidDevice } from './web-hid.ts'
import { WebHidTransport } from './web-hid-transport.ts'

class FakeHidDevice extends EventTarget implements WebHidDevice {
  readonly productId = getDeviceModel('mirel').usbProduct << 8
  readonly productName = ''
  opened = false
  readonly requests: string[] = []
  private request: ReturnType<typeof createHidReplyReader> | undefined
  /** The reply to each request; nothing leaves it open. */
  answer: (request: string) => Uint8Array | undefined = () => undefined

  async open() {
    if (this.opened) throw new Error('already open')
    this.opened = true
  }
  async close() {
    this.opened = false
  }
  async sendReport(_reportId: number, frame: Uint8Array) {
    if (!this.opened) throw new Error('not open')
    const channel = ((frame[0] as number) << 8) | (frame[1] as number)
    if (frame[3] === 0 && frame[4] === 0) this.request = createHidReplyReader(channel)
    const request = this.request?.(frame)
    if (!request) return
    this.requests.push(bytesToHex(request))
    const reply = this.answer(bytesToHex(request))
    if (!reply) return
    for (const report of [
      ...toHidFrames(channel ^ 1, Uint8Array.of(1)),
      ...toHidFrames(channel, reply),
    ])
      this.report(report)
  }
  report(frame: Uint8Array) {
    this.dispatchEvent(
      Object.assign(new Event('inputreport'), {
        data: new DataView(frame.buffer),
      } as HidReportEvent),
    )
  }
}

class FakeHid extends EventTarget implements WebHid {
  devices: FakeHidDevice[] = []

  async getDevices() {
    return this.devices
  }
  plug(device: FakeHidDevice) {
    this.devices = [...this.devices, device]
    this.tell('connect', device)
  }
  unplug(device: FakeHidDevice) {
    this.devices = this.devices.filter(other => other !== device)
    this.tell('disconnect', device)
  }
  private tell(type: string, device: FakeHidDevice) {
    this.dispatchEvent(Object.assign(new Event(type), { device } as HidEvent))
  }
}

async function plugIn() {
  const [hid, device] = [new FakeHid(), new FakeHidDevice()]
  hid.plug(device)
  const transport = new WebHidTransport(hid)
  const [found] = await firstValueFrom(transport.listenToAvailableDevices())
  if (!found) throw new Error('not found')
  return { hid, device, transport, found }
}

test('an APDU travels in reports of 64 bytes: channel, tag, index, then length and data', () => {
  const [first, second, ...more] = toHidFrames(0x1234, new Uint8Array(60).fill(0xaa))
  expect(bytesToHex(first as Uint8Array)).toBe(`1234050000003c${'aa'.repeat(57)}`)
  expect(bytesToHex(second as Uint8Array)).toBe(`1234050001aaaaaa${'00'.repeat(56)}`)
  expect(more).toEqual([])
})

test('reports join to what was sent', () => {
  fc.assert(
    fc.property(fc.uint8Array({ maxLength: 600 }), message => {
      const read = createHidReplyReader(7)
      const results = toHidFrames(7, message).map(read)
      expect(results.pop()).toEqual(message)
      expect(results.every(result => result === undefined)).toBe(true)
    }),
  )
})

test('requests and long replies cross, and reports of other channels do not disturb', async () => {
  const { device, transport, found } = await plugIn()
  expect(found).toMatchObject({ modelId: 'mirel', type: 'USB', transport: 'WEB-HID' })
  device.answer = () => Uint8Array.of(...new Uint8Array(200).fill(7), 0x90, 0)
  const connection = await transport.connect(found, () => {})
  const result = await connection.exchange(Uint8Array.of(0xb0, 1, 0, 0, 0))
  expect(device.requests).toEqual(['b001000000'])
  expect('data' in result && result.data.data).toEqual(new Uint8Array(200).fill(7))
  await connection.close()
  expect(device.opened).toBe(false)
})

test('a device that is pulled out or cannot be written to ends the exchange', async () => {
  const { hid, device, transport, found } = await plugIn()
  const onDisconnect = vi.fn()
  const connection = await transport.connect(found, onDisconnect)
  const waiting = connection.exchange(Uint8Array.of(1))
  hid.unplug(device)
  expect(await waiting).toMatchObject({ error: { _tag: 'DeviceDisconnectedWhileSendingError' } })
  expect(onDisconnect).toHaveBeenCalledOnce()

  hid.plug(device) // the same object, which still calls itself open
  const again = await transport.connect(found, onDisconnect)
  device.opened = false
  expect(await again.exchange(Uint8Array.of(1))).toMatchObject({
    error: { _tag: 'WebHidSendReportError' },
  })
  expect(onDisconnect).toHaveBeenCalledTimes(2)
})

test('a malformed reply is an error and leaves the next exchange in order', async () => {
  const { device, transport, found } = await plugIn()
  const connection = await transport.connect(found, () => {})
  device.answer = () => Uint8Array.of(0x90)
  const short = await connection.exchange(Uint8Array.of(1))
  expect(short).toMatchObject({ error: { _tag: 'InvalidDeviceResponseError' } })
  device.answer = () => Uint8Array.of(0x90, 0)
  expect(await connection.exchange(Uint8Array.of(1))).toHaveProperty('data')
})

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { MockDeviceServerClient } from '#device/transports/mock-server-client.ts'
import { createDevice } from '#sandbox/device/device.ts'
import { listen } from '#sandbox/http/listen.ts'
import { createMockDeviceServer } from '#sandbox/http/mock-device-server.ts'
import { createDeviceScreenApi, type DeviceScreenApi } from './device-screen-api.ts'
import { findTouchedPixel } from './device-screen-image.tsx'
import { type DeviceScreenState, startScreenCapture } from './screen-capture.ts'

const device = createDevice([])
let server: Awaited<ReturnType<typeof listen>>
let api: DeviceScreenApi
beforeEach(async () => {
  server = await listen(createMockDeviceServer(device).answer)
  const client = new MockDeviceServerClient(`http://127.0.0.1:${server.port}`, { token: '' })
  api = createDeviceScreenApi(client, 'sandbox')
})
afterEach(async () => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  device.plug()
  await server.stop()
})

test('an unplugged device is not taken for one without a screen', async () => {
  expect(await (await api.screenshot())?.text()).toContain('Ready')
  device.unplug()
  expect(await api.screenshot()).toBeUndefined()
  await expect(api.idle()).rejects.toThrow('unplugged')
})

test('an app is opened by a name that fits into one message', async () => {
  await expect(api.openApp('é'.repeat(128))).rejects.toThrow('App name too long')
  await expect(api.openApp('Nowhere')).rejects.toThrow(/Could not open Nowhere \([0-9a-f]{4}\)/)
})

test('a touch at the edge stays on the screen', () => {
  const getBoundingClientRect = () => ({ left: 10, top: 0, width: 256, height: 128 }) as DOMRect
  const image = { naturalWidth: 128, naturalHeight: 64, getBoundingClientRect }
  expect(findTouchedPixel(image, 265, -1)).toEqual({ x: 127, y: 0 })
})

test('three failures leave the picture, the next one tells', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('document', { hidden: false })
  const screenshot = vi.fn<DeviceScreenApi['screenshot']>().mockRejectedValue(new Error('busy'))
  screenshot.mockResolvedValueOnce(new Blob(['picture']))
  const shown: DeviceScreenState['kind'][] = []
  const { stop } = startScreenCapture({ ...api, screenshot }, ({ kind }) => shown.push(kind))
  await vi.advanceTimersByTimeAsync(1600)
  expect(screenshot).toHaveBeenCalledTimes(4)
  expect(shown).toEqual(['loading', 'image'])
  await vi.advanceTimersByTimeAsync(500)
  expect(shown.at(-1)).toBe('error')
  screenshot.mockResolvedValue(new Blob(['picture']))
  await vi.advanceTimersByTimeAsync(2000)
  expect(shown.at(-1)).toBe('image')
  stop()
  await vi.advanceTimersByTimeAsync(5000)
  expect(screenshot).toHaveBeenCalledTimes(6)
})

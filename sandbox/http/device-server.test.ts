import { expect, test } from 'vitest'
import { delay } from '#core/async/retry.ts'
import { deviceScreen, emulatorRoutes } from '#device/transports/emulator-protocol.ts'
import { createDevice } from '../device/device.ts'
import { serveDevice } from './device-server.ts'

test('whoever watches the device gets its next screen, as soon as there is one', async () => {
  const device = createDevice([])
  const answer = serveDevice(device)
  const watch = async (seen?: object) => {
    const request = { method: 'POST', body: JSON.stringify(seen ?? {}) }
    const response = await answer(new Request(`http://device${emulatorRoutes.watch}`, request))
    return deviceScreen.parse(await response.json())
  }
  const first = await watch()
  const next = watch(first)
  expect(await Promise.race([next, delay(200)])).toBe(undefined)
  device.lock()
  expect(await next).toMatchObject({ locked: true, shown: { title: 'Locked' } })
})

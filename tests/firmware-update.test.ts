import { afterEach, beforeEach, expect, test } from 'vitest'
import { getScreenSpecs } from '#core/device-models/lock-screen-specs.ts'
import { dashboardInstructions } from '#device/commands/os-instructions.ts'
import { requestSystem } from '#device/connect-app/system-request.ts'
import { getDeviceInfo } from '#device/device-access/os-requests.ts'
import { encodeLockScreenImage } from '#device/firmware/picture-container.ts'
import type { SandboxDevice } from '#sandbox/device/device.ts'
import { DeviceLink } from '#sandbox/device/opened-app.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { pressAt } from './keyboard.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeEach(async () => {
  world = await createWorld()
})
afterEach(() => world?.end())

const FRENCH = 1

test('an update gives all back, whatever was killed or unplugged', async () => {
  const { device } = world.sandbox
  const apps = ['Ethereum', 'Bitcoin']
  device.configure({ model: 'tavro', firmware: '2.2.0', languageId: FRENCH, apps })
  await putPicture(device)
  for (const app of apps) await openOnce(device, app)
  const { picture } = device.screen()
  device.configure({ answers: 'buttons' })
  const enterPin = async () => {
    await expect.poll(() => device.screen().locked).toBe(true)
    device.unlock()
  }
  await world.setUp()

  const before = await world.start()
  await before.page.evaluate(() => location.assign('#/manager?firmwareUpdate=true'))
  await approveQuestion(device, 'Allow manager')
  await pressAt(before.page, 'Install the update')
  await findQuestion(device, 'Install firmware')
  device.refuse()
  await pressAt(before.page, 'Cancel')
  // The device is read anew, and the update does not open again by itself.
  await before.sees('On your device')
  await before.page.waitForSelector('[role=dialog]', { hidden: true })
  await pressAt(before.page, 'Update')
  await before.sees('Faster start')
  await pressAt(before.page, 'Install the update')
  await findQuestion(device, 'Install firmware')
  device.unplug()
  await before.sees('Plug your device in again')
  device.lock()
  device.plug()
  await before.sees('Your device is locked')
  device.unlock()
  await approveQuestion(device, 'Allow manager')
  const [, identifier = ''] = await findQuestion(device, 'Install firmware')
  await before.sees(identifier.toUpperCase())
  device.approve()
  await expect.poll(() => device.screen().locked).toBe(true)
  await before.kill()
  expect(device.screen().picture).toBe(picture)

  const { page, sees } = await world.start()
  device.unlock()
  await pressAt(page, 'My device')
  await enterPin()
  await approveQuestion(device, 'Allow manager')
  await approveQuestion(device, 'Change language')
  await findQuestion(device, 'Load picture')
  expect(device.screen().picture).toBe(null)
  device.unplug()
  await sees('Plug your device in again')
  device.plug()
  await approveQuestion(device, 'Load picture')
  await approveQuestion(device, 'Keep picture')
  await pressAt(page, 'Install my apps again')
  await approveQuestion(device, 'Allow manager')
  const keepsSettings = 'approve, so that it keeps its settings'
  await sees(`Your device asks about Ethereum: ${keepsSettings} (1 of 2)`)
  await approveQuestion(device, 'Restore data of Ethereum')
  await sees(`Your device asks about Bitcoin: ${keepsSettings} (2 of 2)`)
  device.refuse()
  await sees('Starts without its earlier settings')
  for (const app of apps) await sees(`${app}Version`)
  await sees('2 apps are ready on your device')
  expect(device.screen().picture).toBe(picture)
  expect(await getDeviceInfo(new DeviceLink(device))).toMatchObject({
    version: '2.3.0',
    languageId: FRENCH,
  })
})

/** The app then has something to remember. */
async function openOnce(device: SandboxDevice, app: string) {
  const name = new TextEncoder().encode(app)
  await device.exchange(Uint8Array.of(0xe0, 0xd8, 0, 0, name.length, ...name))
  await device.exchange(Uint8Array.of(0xb0, 0xa7, 0, 0, 0))
}

/** A picture of the user's own, on a device that asks nothing. */
async function putPicture(device: SandboxDevice) {
  const link = new DeviceLink(device)
  device.configure({ answers: { answer: 'approve', after: 0 } })
  const specs = getScreenSpecs('tavro')
  const pixels = '0f'.repeat((specs.width * specs.height) / 2)
  const picture = Buffer.from(await encodeLockScreenImage(pixels, specs, false))
  const size = Buffer.alloc(4)
  size.writeUInt32BE(picture.length)
  await requestSystem(link, dashboardInstructions.createPicture, size)
  for (let offset = 0; offset < picture.length; offset += 200) {
    const part = Buffer.concat([size, picture.subarray(offset, offset + 200)])
    part.writeUInt32BE(offset)
    await requestSystem(link, dashboardInstructions.writePicture, part)
  }
  await requestSystem(link, dashboardInstructions.commitPicture)
}

import { afterAll, beforeAll, test } from 'vitest'
import { approveQuestion } from './device-questions.ts'
import { pressAt, tabTo } from './keyboard.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld()
  const { device } = world.sandbox
  device.configure({ model: 'tavro', answers: 'buttons' })
  device.reset()
})
afterAll(() => world?.end())

test('a touchscreen device is set up to its first account, whatever is unplugged or closed', async () => {
  const { device } = world.sandbox
  const first = await world.start()
  await pressAt(first.page, 'Set up your device')
  await pressAt(first.page, 'Choose Taliso Tavro')
  await first.sees('Allow the check on your device')
  await approveQuestion(device, 'Allow manager')

  await first.sees('Your device is at: Choose a name')
  device.continue()
  await first.sees('Your device is at: Choose a PIN')
  device.unplug()
  await first.sees('Plug your Taliso\u00a0Tavro in again')
  device.continue()
  device.plug()
  await first.sees('Your device is at: New or restore?')

  // One that somebody else has prepared takes its place.
  device.unplug()
  device.configure({ onboarded: true })
  device.plug()
  await pressAt(first.page, 'No, it came like this')
  await first.sees('Do not use this device')
  device.unplug()
  device.configure({ onboarded: false })
  device.plug()
  await first.sees('Your device is at: New or restore?')

  device.continue({ road: 'new' })
  await first.sees('Your device is at: Write down word 1 of 24')
  device.continue({ allWords: true })
  await first.close()

  const { page, sees } = await world.start()
  await pressAt(page, 'Set up your device')
  await pressAt(page, 'Go on')
  await sees('Your device is at: Confirm word 1 of 24')
  device.continue({ allWords: true })
  device.continue()
  await sees('Keep a copy on a Drusk card')
  device.continue()
  await pressAt(page, 'Maybe later')
  await pressAt(page, 'Yes, skip')

  await pressAt(page, 'Receive crypto')
  await tabTo(page, 'modular-asset-dialog-search-input')
  await page.keyboard.type('bitcoin')
  await sees('Bitcoin Cash')
  await pressAt(page, 'asset-item-ticker-btc')
  await approveQuestion(device, 'Allow manager')
  await approveQuestion(device, 'Open Bitcoin')
  await pressAt(page, 'Add 1 account')
  await pressAt(page, 'Continue')
  await approveQuestion(device, 'Verify address')
  await sees('Your device has confirmed this address')
  await pressAt(page, 'Close')
  await sees('What to do first with your Taliso\u00a0Tavro')
})

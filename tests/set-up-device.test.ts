import { afterAll, beforeAll, expect, test } from 'vitest'
import { approveQuestion } from './device-questions.ts'
import { pressAt, tabTo } from './keyboard.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld()
  const { device } = world.sandbox
  device.configure({ model: 'pelloB', answers: 'buttons' })
  device.reset()
})
afterAll(() => world?.end())

test('a new device is set up to its first account, also when the window closes halfway', async () => {
  const { device } = world.sandbox
  const first = await world.start()
  await pressAt(first.page, 'Set up your device')
  await pressAt(first.page, 'Choose Taliso Pello B')
  await pressAt(first.page, 'It is new')
  await first.sees('Before we start')
  await pressAt(first.page, 'Continue')

  await first.sees('Choose your PIN')
  await first.click('label ::-p-text(I choose my PIN myself.)')
  await pressAt(first.page, 'Continue')
  await first.sees('Goes on by itself')
  for (let welcome = 0; welcome < 5; welcome++) device.continue()
  await first.sees('Your device is at: Choose a PIN')
  device.continue()

  await first.sees('There is only one copy')
  // The wrong choice on the device, which begins anew for another one.
  for (let choice = 0; choice < 2; choice++) device.continue({ road: 'phrase' })
  await first.sees('Your device wants a recovery phrase that you already have')
  await first.sees('Unplug your device and plug it in again')
  device.unplug()
  device.plug()
  await first.sees('Your device is at: Welcome')
  await first.sees('Goes on by itself')
  for (let step = 0; step < 6; step++) device.continue()
  device.continue({ road: 'new' })
  await first.sees('There is only one copy')
  await first.click('label ::-p-text(I understand)')
  await pressAt(first.page, 'Continue')
  await first.sees('Write each word on the sheet')
  await first.sees('Your device is at: Write down word 1 of 24')
  device.continue({ allWords: true })
  await first.close()

  const { page, sees } = await world.start()
  await pressAt(page, 'Set up your device')
  await pressAt(page, 'Go on')
  await sees('Your device is at: Confirm word 1 of 24')
  device.continue({ allWords: true })
  await sees('Hide your recovery phrase')
  device.continue()
  await pressAt(page, 'Continue')
  await pressAt(page, 'Skip')

  await approveQuestion(device, 'Allow manager')
  await sees('Your device is genuine')
  // What had the focus has gone as the device went on.
  await expect
    .poll(() => page.evaluate(() => document.activeElement?.textContent))
    .toBe('Your device is genuine')
  // What is plugged in now may be another one.
  device.unplug()
  device.plug()
  device.unlock()
  await approveQuestion(device, 'Allow manager')
  await sees('Your device is genuine')
  await pressAt(page, 'Continue')
  await pressAt(page, 'Add my first account')
  await tabTo(page, 'modular-asset-dialog-search-input')
  await page.keyboard.type('bitcoin')
  await sees('Bitcoin Cash')
  await pressAt(page, 'asset-item-ticker-btc')
  await approveQuestion(device, 'Open Bitcoin')
  await sees('1 account found')
  await pressAt(page, 'Add 1 account')
  await sees('Account added')
  await pressAt(page, 'Close')
  await sees('You are all set')
  await pressAt(page, 'Continue')
  await pressAt(page, 'Later')
  await sees('What to do first')
  await pressAt(page, 'Go to Home')
  await sees('16.33')
})

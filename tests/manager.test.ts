import { afterEach, beforeEach, expect, test } from 'vitest'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { pressAt } from './keyboard.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeEach(async () => {
  world = await createWorld()
})
afterEach(() => world?.end())

test('installs, updates and removes apps, and says what to remove from a full device', async () => {
  const { device } = world.sandbox
  const apps = ['Ethereum', 'Bitcoin@1.0.0', 'Litecoin', 'Dash']
  device.configure({ model: 'pelloA', answers: 'buttons', apps })
  await world.setUp()
  const { page, sees } = await world.start()
  /** What stands in the rows of the first list, which holds what is on the device. */
  const readDevice = () =>
    page.$$eval('[data-testid=apps-on-device] [data-testid^=app-]', rows =>
      rows.map(row => {
        const name = row.getAttribute('data-testid')?.slice('app-'.length) ?? ''
        // Before the name stands a letter, until the icon is there.
        const text = row.textContent.slice(row.textContent.indexOf(name))
        return text.replace(/ ·.*KB/, ' ')
      }),
    )

  await pressAt(page, 'My device')
  for (let pulled = 0; pulled < 2; pulled++) {
    await findQuestion(device, 'Allow manager')
    device.unplug()
    await sees('Connect and unlock your device')
    device.plug()
  }
  await approveQuestion(device, 'Allow manager')
  await sees('On your device')
  expect(await readDevice()).toContain('BitcoinVersion 1.0.0 Update')

  await pressAt(page, 'Update Bitcoin')
  await expect.poll(readDevice).toContainEqual(expect.stringMatching(/Bitcoin.*Installed/))
  await pressAt(page, 'Install XRP')
  await sees('Your device has no room for XRP')
  await pressAt(page, 'Remove 1 app and continue')
  await expect.poll(readDevice).toContainEqual(expect.stringMatching(/XRP.*Installed/))
  await pressAt(page, 'Remove Litecoin')
  await expect.poll(readDevice).toHaveLength(3)

  // What the device itself says.
  const shown = await readDevice()
  const list = '[data-testid=apps-on-device]'
  await page.$eval(list, element => element.setAttribute('data-known', ''))
  await page.evaluate(() => location.assign('#/manager/reload'))
  await page.waitForSelector(`${list}:not([data-known])`)
  await expect.poll(readDevice).toHaveLength(3)
  expect((await readDevice()).toSorted()).toEqual(shown.toSorted())
})

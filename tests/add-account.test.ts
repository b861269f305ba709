import { afterAll, beforeAll, test } from 'vitest'
import { approveQuestion } from './device-questions.ts'
import { tabTo } from './keyboard.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld()
  world.sandbox.device.configure({ answers: 'buttons', apps: ['Bitcoin'] })
  await world.setUp()
})
afterAll(() => world?.end())

test('adds the accounts of the device by keyboard, and keeps them', async () => {
  const { page, click, sees, close } = await world.start()

  await click('main ::-p-aria(Add account[role="button"])')
  await tabTo(page, 'modular-asset-dialog-search-input')
  await page.keyboard.type('bitcoin')
  // The search is answered while the focus is already on a row.
  await tabTo(page, 'asset-item-ticker-btc')
  await sees('Bitcoin Cash')
  await page.keyboard.press('Enter')

  await sees('Open the Bitcoin app on your device')
  await approveQuestion(world.sandbox.device, 'Open Bitcoin')
  await sees('1 account found')
  await tabTo(page, 'account-row-Bitcoin 2')
  await page.keyboard.press('Space')
  await sees('Add 2 accounts')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await sees('2 accounts added')
  await close()

  const again = await world.start()
  await again.page.evaluate(() => location.replace('#/accounts'))
  await again.sees('Bitcoin 1')
  await again.sees('Bitcoin 2')
})

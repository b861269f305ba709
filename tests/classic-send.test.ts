import { afterAll, beforeAll, expect, test } from 'vitest'
import { exchange } from '#sandbox/families/xrp.ts'
import { makeStoredAccounts } from '#sandbox/wallets.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { pressAt, tabTo } from './keyboard.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld({ FEATURE_FLAGS: JSON.stringify({ newSendFlow: { enabled: false } }) })
  world.sandbox.device.configure({ answers: 'buttons', apps: ['XRP'] })
  await world.setUp(makeStoredAccounts({ accounts: 2, operationsEach: 0 }, 0))
})
afterAll(() => world?.end())

test('the older dialog sends from another account, with a tag, by keyboard alone', async () => {
  const { device } = world.sandbox
  const { page, sees } = await world.start()
  await sees('291.5')
  await pressAt(page, 'Send')
  await tabTo(page, 'From')
  await page.keyboard.type('xrp')
  await page.keyboard.press('Enter')
  await tabTo(page, 'send-recipient-input')
  await page.keyboard.type(exchange)
  await sees('This recipient needs a tag')
  await tabTo(page, 'memo-tag-input')
  await page.keyboard.type('77')
  await pressAt(page, 'Continue')
  await tabTo(page, 'send-amount-input')
  await page.keyboard.type('12.5')
  await pressAt(page, 'Continue')
  await sees(exchange)
  await pressAt(page, 'Continue')

  await approveQuestion(device, 'Open XRP')
  expect(await findQuestion(device, 'Sign transaction')).toEqual([
    '12.5 XRP',
    'Fee 0.00001 XRP',
    exchange,
    'Tag 77',
  ])
  await sees(exchange)
  device.approve()
  await sees('It is on its way')
  await pressAt(page, 'Close')
  await sees('-12.50001')
})

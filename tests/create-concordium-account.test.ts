import { afterAll, beforeAll, expect, test } from 'vitest'
import { identityApp } from '#sandbox/families/concordium.ts'
import { approveQuestion, findQuestionBehindApps } from './device-questions.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld()
  world.sandbox.device.configure({ answers: 'buttons', apps: ['Concordium'] })
  await world.setUp()
})
afterAll(() => world?.end())

test('the identity app opens an account for a key of the device', async () => {
  const { page, click, sees } = await world.start()
  const { device } = world.sandbox
  const shot = async (name: string) => { await new Promise(r => setTimeout(r, 800)); await page.screenshot({ path: `/tmp/ccd-${name}.png` as `${string}.png` }) }
  page.on('pageerror', error => console.log('PAGE', error))
  page.on('console', m => m.type() === 'error' && console.log('CONSOLE', m.text()))

  await page.setViewport({ width: 1024, height: 768 })
  await click('main ::-p-aria(Add account[role="button"])')
  await page.locator('[data-testid=modular-asset-dialog-search-input]').fill('concordium')
  await click('[data-testid=asset-item-ticker-ccd]')
  await approveQuestion(device, 'Open Concordium')
  await sees('1 account found')
  await shot('1-scan')
  await click('[data-testid="account-row-Concordium 2"]')
  await click('::-p-text(Add 2 accounts)')
  await sees('Scan this code')
  await page.waitForSelector('[role=dialog] canvas')
  await shot('2-pair')
  await click('[data-testid=copy-wrapper]')
  const uri = await page.evaluate(() => navigator.clipboard.readText())
  await identityApp.pair(uri)
  await sees('This would not be your account')
  await shot('3-foreign')
  await click('::-p-text(Try again)')
  const [key] = await findQuestionBehindApps(device, 'Create account')
  expect(key).toMatch(/^[0-9a-f]{64}$/)
  await shot('4-sign')
  device.approve()
  await sees('2 accounts added')
  await shot('5-added')
})

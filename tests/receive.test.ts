import type { Page } from 'puppeteer-core'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { makeStoredAccounts, type StoredAccount } from '#sandbox/wallets.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { pressAt } from './keyboard.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

const accounts = makeStoredAccounts({ accounts: 5, operationsEach: 0 }, 0)
/** The first two of the device's accounts for Bitcoin. */
const [own, other] = [accounts[0], accounts[4]] as [StoredAccount, StoredAccount]

let world: WalletWorld
beforeEach(async () => {
  world = await createWorld()
  world.sandbox.device.configure({ answers: 'buttons', apps: ['Bitcoin'] })
})
afterEach(() => world?.end())

async function chooseAccount(page: Page, name: string) {
  await pressAt(page, 'asset-item-ticker-btc')
  await pressAt(page, `account-row-${name}`)
}

const readAddress = (page: Page) =>
  page.$eval('[data-testid=receive-address]', ({ textContent }) => textContent)

test('gives out the address that the device has confirmed, and no other', async () => {
  const { device } = world.sandbox
  await world.setUp([own])
  const { page, sees } = await world.start()
  await sees('16.33')
  await pressAt(page, 'Receive')
  await chooseAccount(page, 'Bitcoin 1')
  await approveQuestion(device, 'Open Bitcoin')

  const [shown] = await findQuestion(device, 'Verify address')
  expect(await readAddress(page)).toBe(shown)
  expect(await page.$('[data-testid=copy-wrapper]')).toBeNull()
  device.refuse()
  await sees('You refused the address')

  await pressAt(page, 'Try again')
  await approveQuestion(device, 'Verify address')
  await sees('Your device has confirmed this address')
  expect(await readAddress(page)).toBe(shown)
  await pressAt(page, 'Copy')
  await sees('Copied')
})

test('gives out no address of an account that the device does not hold', async () => {
  // At the place of the first account, the device has another key.
  const { index, freshAddressPath } = own.data
  await world.setUp([{ ...other, data: { ...other.data, index, freshAddressPath } }])
  const { page, sees } = await world.start()
  await pressAt(page, 'Receive')
  await chooseAccount(page, 'Bitcoin 2')
  await approveQuestion(world.sandbox.device, 'Open Bitcoin')
  await sees('This account belongs to another device')
  expect(await page.$('[data-testid=receive-address]')).toBeNull()
})

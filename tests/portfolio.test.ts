import { afterAll, beforeAll, expect, test } from 'vitest'
import { makeStoredAccounts } from '#sandbox/wallets.ts'
import type { RunningWallet } from './running-wallet.ts'
import { silentChains } from './silent-chains.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
let wallet: RunningWallet

beforeAll(async () => {
  world = await createWorld(silentChains)
  await world.setUp(makeStoredAccounts({ accounts: 2, operationsEach: 40 }))
  wallet = await world.start()
})
afterAll(() => world?.end())

const press = (text: string) => wallet.click(`::-p-text(${text})`)
/** The page before stays in sight until the new one, which has a button of this name, is there. */
async function arriveAt(path: string, button: string): Promise<void> {
  await wallet.page.waitForFunction(path => location.hash.startsWith(`#${path}`), {}, path)
  await wallet.page.waitForSelector(`main [aria-label="${button}"]`)
}

test('leads from the balance to an asset, its account and one of its payments', async () => {
  await wallet.click('#cryptos tr:has(td button)')
  await arriveAt('/asset/bitcoin', 'Options for this asset')
  await press('Bitcoin 1')
  await arriveAt('/account/', 'Account settings')
  await press('Received')
  await wallet.sees('Transaction ID')
})

test('leaves a hidden asset out, also after a restart', async () => {
  await wallet.page.evaluate(() => location.assign('#/asset/bitcoin'))
  await wallet.page.reload()
  await wallet.click('aria/Options for this asset')
  await press('Hide from Home')
  await wallet.sees('You have hidden this asset')
  await wallet.close()

  wallet = await world.start()
  await wallet.page.evaluate(() => location.assign('#/'))
  await wallet.page.waitForSelector('#cryptos tr:has(td button)')
  const assets = await wallet.page.$$eval('#cryptos tr:has(td button)', rows =>
    rows.map(({ textContent }) => textContent),
  )
  expect(assets).toEqual([expect.stringContaining('XRP')])
})

test('sets a password from the menu, locks, and opens again with it', async () => {
  const { page, click, sees } = wallet
  await page.evaluate(() => location.replace('#/'))
  await page.reload()
  await click('aria/My wallet')
  await press('Set a password')
  await page.locator('aria/New password').fill('correct horse')
  await page.locator('aria/New password again').fill('correct horse')
  await press('Save')
  await page.waitForFunction(() => !document.querySelector('input[type=password]'))

  await click('aria/My wallet')
  await press('Lock now')
  await sees('Your wallet is locked')
  await page.type('input', 'correct horse')
  await page.keyboard.press('Enter')
  await sees('History')
  expect(await page.evaluate(() => window.zvk.db.isEncryptionKeyCorrect('correct horse'))).toBe(
    true,
  )
})

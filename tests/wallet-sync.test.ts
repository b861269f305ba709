import type { Page } from 'puppeteer-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { Database } from '#main/database/database.ts'
import { createTrustchainSDK } from '#packages/wallet-sync/key-ring-sdk/sdk/create-trustchain-sdk.ts'
import type { TrustchainStore } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { createPhone } from '#sandbox/phone/phone.ts'
import { makeStoredAccounts } from '#sandbox/wallets.ts'
import { listFilesWith } from './files-with.ts'
import { typeOver } from './keyboard.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

const PASSWORD = 'correct horse'
const accounts = makeStoredAccounts({ accounts: 1, operationsEach: 0 }, 0)

let desktop: WalletWorld
let laptop: WalletWorld
let onDesktop: RunningWallet
let onLaptop: RunningWallet
let apiBaseUrl: string

beforeAll(async () => {
  desktop = await createWorld()
  const { sandbox } = desktop
  laptop = await createWorld({}, sandbox)
  apiBaseUrl = sandbox.settings.TRUSTCHAIN_API_PROD ?? ''
  sandbox.device.configure({
    answers: { answer: 'approve', after: 0 },
    apps: ['Bitcoin', 'Taliso Sync'],
  })
  await desktop.setUp(accounts)
  await laptop.setUp()
  for (const { dataDirectory } of [desktop, laptop])
    await new Database({ directory: dataDirectory }).setEncryptionKey(PASSWORD)
  onDesktop = await openWallet(desktop)
  onLaptop = await openWallet(laptop)
})
afterAll(async () => {
  await laptop?.end()
  await desktop?.end()
})

test('a phone joins by QR code and PIN, and not with a wrong PIN', async () => {
  const { page, sees } = onDesktop
  await turnOnSync(onDesktop)
  await sees('Taliso Sync is on')
  await press(onDesktop, 'Sync with another Taliso Wallet')

  const phone = createPhone(apiBaseUrl, 'My phone')
  const guess = async () => String((Number(await readPin(page)) + 1) % 1e6).padStart(6, '0')
  await expect(phone.pair(await readQRCode(page), guess)).rejects.toThrow(
    'HANDSHAKE_COMPLETION_FAILED',
  )
  await sees('The digits did not match')
  await press(onDesktop, 'Try again')
  await phone.pair(await readQRCode(page), () => readPin(page))
  await sees('Your wallet is in sync')
})

test('two installations have the same accounts and names until one is removed', async () => {
  await turnOnSync(onLaptop)
  await onLaptop.sees('Your wallet is in sync')
  await press(onLaptop, 'Close')
  for (const { page } of [onDesktop, onLaptop]) await showAccounts(page)
  await onLaptop.sees('Bitcoin 1')

  await rename(onLaptop, 'Rainy days')
  await onDesktop.sees('Rainy days')

  const removed = (await onLaptop.page.evaluate(() =>
    window.zvk.db.getKey('app', 'trustchain'),
  )) as TrustchainStore
  const { trustchain, memberCredentials } = removed
  if (!trustchain || !memberCredentials) throw new Error('The laptop is in no key ring')
  await press(onDesktop, 'Sync with another Taliso Wallet')
  await press(onDesktop, 'Back')
  await onDesktop.sees('3 computers and phones in sync')
  await onDesktop.click('[data-testid=walletSync-manage-instances]')
  await onDesktop.sees('This computer')
  await onDesktop.page.evaluate(() => {
    const rows = [...document.querySelectorAll('[data-testid^=walletSync-manage-instance-]')]
    const laptop = rows.find(row => !/This computer|My phone/.test(row.textContent))
    laptop?.querySelector('button')?.click()
  })
  await onDesktop.sees('no longer gets your data')
  await press(onDesktop, 'Close')

  await rename(onDesktop, 'Secret plans')
  await onLaptop.sees('This wallet is no longer in sync')
  await onLaptop.sees('Sync my wallet')
  const thief = createTrustchainSDK(
    false,
    { applicationId: 16, name: 'Thief', apiBaseUrl },
    () => () => {
      throw new Error('He has no device')
    },
  )
  await expect(thief.restoreTrustchain(trustchain, memberCredentials)).rejects.toMatchObject({
    name: 'TrustchainEjected',
  })
  expect(await onLaptop.page.evaluate(() => document.body.textContent)).not.toContain('Secret')
})

test('nothing of what is shared stands on the disk in the clear', async () => {
  const { trustchain, memberCredentials } = (await onDesktop.page.evaluate(() =>
    window.zvk.db.getKey('app', 'trustchain'),
  )) as TrustchainStore
  await new Promise(resolve => setTimeout(resolve, 1000)) // the browser writes its own files
  await Promise.all([onDesktop.kill(), onLaptop.kill()])
  const secrets = [
    'Rainy days',
    'Secret plans',
    accounts[0]?.data.xpub,
    accounts[0]?.data.freshAddress,
    trustchain?.walletSyncEncryptionKey,
    memberCredentials?.privatekey,
  ]
  for (const secret of secrets) {
    expect(secret?.length).toBeGreaterThan(8)
    for (const { dataDirectory } of [desktop, laptop])
      expect(await listFilesWith(dataDirectory, secret ?? ''), secret).toEqual([])
  }
})

async function openWallet(world: WalletWorld): Promise<RunningWallet> {
  const wallet = await world.start()
  await unlock(wallet.page)
  await showAccounts(wallet.page)
  return wallet
}

async function unlock(page: Page) {
  await page.locator('input').fill(PASSWORD)
  await page.keyboard.press('Enter')
  await page.waitForSelector('nav')
}

const showAccounts = (page: Page) => page.evaluate(() => location.assign('#/cryptos'))

const press = ({ click }: RunningWallet, label: string) =>
  click(`::-p-aria(${label}[role="button"])`)

async function turnOnSync(wallet: RunningWallet) {
  await press(wallet, 'Sync my wallet')
  await wallet.click('[data-testid=walletsync-activate-cta]')
  await wallet.click('[data-testid=walletSync-synchronize-connectDevice]')
}

async function rename({ page, click }: RunningWallet, name: string) {
  await click('tr:has(td button) [aria-label="Account settings"]')
  await click('[role=dialog] ::-p-text(Name)')
  await typeOver(page, '[role=dialog] input', name)
  await page.keyboard.press('Enter')
  await page.waitForSelector('[role=dialog]', { hidden: true })
}

const readQRCode = (page: Page) =>
  page
    .locator('[data-testid=walletSync-qr-code]')
    .map(code => code.getAttribute('data-url') ?? '')
    .wait()

async function readPin(page: Page) {
  await page.waitForSelector('[data-testid=pin-code-digit-5]')
  return page.$$eval('[data-testid^=pin-code-digit-]', digits =>
    digits.map(({ textContent }) => textContent).join(''),
  )
}

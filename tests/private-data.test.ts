import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterEach, expect, test, vi } from 'vitest'
import { Database } from '#main/database/database.ts'
import { makeStoredAccounts, walletSizes } from '#sandbox/wallets.ts'
import { openApp } from './embedded-app.ts'
import { listFilesWith } from './files-with.ts'
import { silentChains } from './silent-chains.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

const NAME = 'Savings of Ada'
const accounts = makeStoredAccounts(walletSizes.one).map(({ data, ...account }) => ({
  ...account,
  data: { ...data, name: NAME },
}))
const { xpub = '', freshAddress = '' } = accounts[0]?.data ?? {}
/** What an embedded app has noted of its user. */
const NOTE = 'Ada owes 42'

let world: WalletWorld
afterEach(() => world?.end())

test('nothing of a protected account ever stands on the disk in the clear', async () => {
  world = await createWorld()
  await world.setUp(accounts)
  await new Database({ directory: world.dataDirectory }).setEncryptionKey('correct horse')
  const { page, click, sees, kill } = await world.start()
  await sees('Your wallet is locked')
  await page.type('input', 'correct horse')
  await page.keyboard.press('Enter')
  await page.waitForSelector('nav')
  await page.evaluate(() => location.assign('#/accounts'))
  await click(`::-p-text(${NAME})`)
  await click('main ::-p-aria([name="History"][role="button"])')
  await page.waitForFunction(() => location.hash.includes('accountIds'))
  const app = await openApp(page, 'wallet-api-tools')
  await app.ask('storage.set', { key: 'note', value: NOTE })
  await page.reload() // the end of a page writes what still waits
  await new Promise(resolve => setTimeout(resolve, 1000)) // the browser writes its history
  await kill()

  expect(xpub.length).toBeGreaterThan(30)
  for (const text of [xpub, NAME, NOTE]) {
    expect(await listFilesWith(world.dataDirectory, text)).toEqual([])
  }
})

test('after a reset, the apps know nobody', async () => {
  world = await createWorld()
  await world.setUp()
  await new Database({ directory: world.dataDirectory }).setEncryptionKey('correct horse')
  const { page, click } = await world.start()
  await page.locator('input').fill('correct horse')
  await page.keyboard.press('Enter')
  const { run } = await openApp(page, 'wallet-api-tools')
  const cookie = 'app-user=ada; Max-Age=86400; SameSite=None; Secure; Partitioned'
  await run(`document.cookie = '${cookie}'`)
  const listTraces = () => listFilesWith(world.dataDirectory, 'app-user')
  await vi.waitFor(async () => expect(await listTraces()).not.toEqual([]))

  await page.reload()
  await click('::-p-text(I forgot my password)')
  await click('[role=dialog] ::-p-aria(Reset[role="button"])')
  await vi.waitFor(async () => expect(await listTraces()).toEqual([]))
})

test('asks which data to use when the file was changed behind its back', async () => {
  world = await createWorld(silentChains) // a sync would change the address, too
  await world.setUp(accounts)
  const database = new Database({ directory: world.dataDirectory })
  await database.setKey('app', 'settings.discreetMode', true)
  const file = join(world.dataDirectory, 'app.json')
  const changed = `${freshAddress.slice(0, -1)}x`
  await writeFile(file, (await readFile(file, 'utf8')).replaceAll(freshAddress, changed))

  const { page, sees } = await world.start()
  const readAddress = () =>
    page.evaluate(() => window.zvk.db.getKey('app', 'accounts.0.data.freshAddress'))
  await sees('Your wallet data was changed')
  expect(await readAddress()).toBe(freshAddress)
  await Promise.all([page.waitForNavigation(), page.click('::-p-text(Use the changed data)')])
  await page.waitForSelector('nav')
  expect(await readAddress()).toBe(changed)
})

import { mkdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { makeStoredAccounts, walletSizes } from '#sandbox/wallets.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld({ PLAYWRIGHT_RUN: '1' })
})
afterAll(() => world?.end())

test('a crash shows what happened, and the logs can be saved', async () => {
  const { page, sees, close } = await world.start()
  await page.waitForSelector('main')
  await page.evaluate(() => location.assign('#/account/constructor')) // as a link from outside may
  await page.waitForFunction(() => location.hash === '#/cryptos')
  await page.keyboard.type('CRASH_TEST')
  await sees('Something went wrong')
  await page.click('::-p-text(Save logs)')
  const logs = await vi.waitFor(async () =>
    JSON.parse(await readFile(join(world.dataDirectory, 'talisowallet-logs.txt'), 'utf8')),
  )
  expect(logs).toContainEqual(
    expect.objectContaining({ level: 'critical', message: 'the wallet failed' }),
  )
  await page.click('::-p-text(Go to Home)')
  await page.waitForSelector('nav')
  expect(await page.evaluate(() => location.hash)).toBe('#/')
  await close()
})

test('comes back when the system ends its page, as it does where memory is short', async () => {
  const { page, close } = await world.start()
  await page.waitForSelector('main')
  await page.evaluate(() => document.querySelector('main')?.setAttribute('data-old', ''))
  const session = await page.browser().target().createCDPSession()
  const { processInfo } = await session.send('SystemInfo.getProcessInfo')
  for (const { id, type } of processInfo) if (type === 'renderer') process.kill(id, 'SIGKILL')
  const findNewPage = () => page.$('main:not([data-old])').catch(() => null)
  await expect.poll(findNewPage).not.toBe(null)
  await close()
})

test('nobody searches with their recovery phrase: its words go nowhere', async () => {
  const { page, close } = await world.start()
  const search = 'input[role=combobox]'
  await page.waitForSelector(search)
  await page.type(search, 'legal winner thank year wave sausage')
  await page.waitForSelector('::-p-text(Never type your recovery phrase here)')
  expect(await page.$eval(search, input => (input as HTMLInputElement).value)).toBe('')
  await close()
})

test('a locked wallet opens with its password, and loses nothing on the way', async () => {
  const accounts = makeStoredAccounts(walletSizes.one)
  const first = await world.start()
  await first.page.evaluate(async accounts => {
    await window.zvk.db.setKey('app', 'accounts', accounts)
    await window.zvk.db.setEncryptionKey('correct horse')
  }, accounts)
  await first.kill()

  const { page, sees } = await world.start()
  await sees('Your wallet is locked')
  await page.type('input', 'wrong horse')
  await page.keyboard.press('Enter')
  await sees('Wrong password')

  await page.evaluate(() => document.querySelector('input')?.select())
  await page.type('input', 'correct horse')
  await page.keyboard.press('Enter')
  await page.waitForFunction(() => !document.querySelector('input[type="password"]'))
  expect(await page.evaluate(() => window.zvk.db.getKey('app', 'accounts'))).toEqual(accounts)

  await page.reload()
  await sees('Your wallet is locked')
})

test('says so when the data cannot be read, for want of permission or of a sound disk', async () => {
  const world = await createWorld()
  try {
    await mkdir(join(world.dataDirectory, 'app.json'))
    const { sees } = await world.start()
    await sees('Something went wrong')
    await sees('Open the data folder')
  } finally {
    await world.end()
  }
})

import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import type { Page } from 'puppeteer-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { makeStoredAccounts, type StoredAccount } from '#sandbox/wallets.ts'
import { typeOver } from './keyboard.ts'
import type { RunningWallet } from './running-wallet.ts'
import { silentChains } from './silent-chains.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

/** Large enough for their histories to be read only when somebody asks for them. */
const accounts = makeStoredAccounts({ accounts: 3, operationsEach: 500 })

let world: WalletWorld
/** Holds what stands in for the system's file dialog, and the file that it names. */
let directory: string
beforeAll(async () => {
  directory = await mkdtemp(join(tmpdir(), 'export-'))
  const answer = `#!/bin/sh\necho '${join(directory, 'history.csv')}'\n`
  await writeFile(join(directory, 'zenity'), answer, { mode: 0o755 })
  world = await createWorld({
    PATH: [directory, process.env.PATH].join(delimiter),
    ...silentChains,
  })
  await world.setUp(accounts)
})
afterAll(async () => {
  await world?.end()
  await rm(directory, { recursive: true, force: true })
})

test('an account that was starred, renamed or removed is found so after a restart', async () => {
  const { page, click, close } = await world.start()
  await openAccounts(page)
  await click('tr:has(td button):nth-child(3) [aria-pressed]')
  await page.waitForSelector('tr:has(td button):first-child [aria-pressed=true]')
  const [, removed, other] = await listNames(page)

  await click('tr:has(td button):first-child [aria-label="Account settings"]')
  await click('::-p-text(Name)')
  await typeOver(page, '[role=dialog] input', 'Rainy days')
  await page.keyboard.press('Enter')
  await page.waitForSelector('[role=dialog]', { hidden: true })

  await click(`::-p-text(${removed})`)
  await click('nav [aria-label="Account settings"]')
  await click('::-p-text(Remove account)')
  await click('[role=dialog] ::-p-text(Remove account)')
  const names = ['Rainy days', other]
  await expect.poll(() => listNames(page)).toEqual(names)
  await close()
  const { data } = JSON.parse(await readFile(join(world.dataDirectory, 'app.json'), 'utf8'))
  for (const entry of data.accounts as StoredAccount[]) {
    const before = accounts.find(({ data }) => data.id === entry.data.id)
    expect(entry).toEqual({ ...before, data: { ...entry.data, ...withoutUserData(before) } })
  }

  const again = await world.start()
  await openAccounts(again.page)
  await expect.poll(() => listNames(again.page)).toEqual(names)
  await again.close()
})

function withoutUserData(account?: StoredAccount) {
  const { name: _, ...data } = account?.data ?? {}
  return data
}

test('an exported history adds up to the balances', async () => {
  const wallet = await world.start()
  const stored = await wallet.page.evaluate(() => window.zvk.db.getKey('app', 'accounts'))
  await exportHistory(wallet)
  await wallet.close()

  const file = await readFile(join(directory, 'history.csv'), 'utf8')
  const [names = [], ...rows] = file.split('\r\n').map(line => line.split(','))
  for (const { data } of stored as StoredAccount[]) {
    const { ticker, units } = getCryptoCurrencyById(data.currencyId)
    const amounts = rows
      .filter(row => row[names.indexOf('Currency')] === ticker)
      .map(row => row[names.indexOf('Amount')] ?? '')
    expect(amounts.length).toBe(data.operationsCount)
    expect(
      BigNumber.sum(...amounts)
        .shiftedBy(units[0]?.magnitude ?? 0)
        .toFixed(),
    ).toBe(data.balance)
  }
})

test('an export names the accounts whose old transactions could not be read', async () => {
  const others = makeStoredAccounts({ accounts: 5, operationsEach: 1 }).slice(3)
  const [dogecoin] = others as [StoredAccount]
  dogecoin.data.operationsCount = 900
  await world.setUp(others)
  const wallet = await world.start()
  await exportHistory(wallet)
  await wallet.sees('Transactions may be missing from: Dogecoin 1.')
  await wallet.close()
})

async function exportHistory({ page, click, sees }: RunningWallet) {
  await page.evaluate(() => location.assign('#/history'))
  await click('main ::-p-text(Export)')
  await click('::-p-text(Save file)')
  await sees('Your history is saved')
}

async function openAccounts(page: Page) {
  await page.evaluate(() => location.assign('#/cryptos'))
  // The first page has a table, too, and may still be there.
  await page.waitForSelector('tr [aria-label="Account settings"]')
}

const listNames = (page: Page) =>
  page.$$eval('tr:has(td button)', rows =>
    rows.map(row => row.querySelector('td .body-2')?.textContent ?? ''),
  )

import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { generateMockAccount, generateMockTokenAccount } from '#core/mock-bridge/mock-accounts.ts'
import { openScene } from '#tests/gallery/open-scene.ts'
import { listAccountChoices } from './account-choices.ts'

const field = '[role=dialog] [aria-label=Account]'
const readOptions = (page: Page) =>
  page.$$eval('[role=option]', options => options.map(option => option.textContent))

test('a select in a modal is typed in, chosen from by mouse and closed before the modal', async () => {
  const page = await openScene('design/wallet/select/select', { part: 'InAModal' })
  await page.click('button')
  await page.waitForSelector(`${field}:focus`)
  await page.keyboard.down('Shift')
  await page.keyboard.press('Tab')
  await page.keyboard.up('Shift')
  expect(await page.evaluate(() => document.activeElement?.ariaLabel)).toBe('Close')
  await page.click(field)
  expect((await readOptions(page)).length).toBeGreaterThan(5)
  await page.keyboard.press('Escape')
  expect(await readOptions(page)).toEqual([])
  expect(await page.$(field)).not.toBeNull()

  await page.type(field, 'usdc')
  const [coin, ...others] = await page.$$('[role=option]')
  expect(others).toEqual([])
  await coin?.click()
  expect(await readOptions(page)).toEqual([])
  expect(await page.$eval('[role=dialog]', dialog => dialog.textContent)).toContain('USD Coin')

  await page.keyboard.press('Escape')
  expect(await page.$(field)).toBeNull()
})

test('token accounts follow the account that holds them, unless they are empty or filtered', async () => {
  const account = await generateMockAccount('test', { currency: getCryptoCurrencyById('ethereum') })
  const makeToken = (ticker: string) =>
    generateMockTokenAccount(0, account, {
      ticker,
      id: ticker,
      units: [{}],
    } as unknown as TokenCurrency)
  const full = makeToken('FULL')
  const empty = { ...makeToken('EMPTY'), balance: full.balance.times(0) }
  const holder = { ...account, subAccounts: [empty, full] }
  const other = await generateMockAccount('other', { currency: account.currency })
  const list = (filters: Parameters<typeof listAccountChoices>[1]) =>
    listAccountChoices([holder, other], filters).map(choice => choice.account)

  expect(list({})).toEqual([holder, other])
  expect(list({ withSubAccounts: true, filter: one => one === holder })).toEqual([
    holder,
    empty,
    full,
  ])
  expect(list({ withSubAccounts: true, enforceHideEmptySubAccounts: true })).toEqual([
    holder,
    full,
    other,
  ])
  expect(listAccountChoices([holder], { withSubAccounts: true })[1]?.parentAccount).toBe(holder)
})

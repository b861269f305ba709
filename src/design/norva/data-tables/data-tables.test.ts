import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

const readGroups = (page: Page) =>
  page.$$eval('tbody td[colspan]', cells => cells.map(({ textContent }) => textContent))

test('rows group with their neighbours only, and sort through their headers', async () => {
  const page = await openScene('norva/data-tables/data-tables', { part: 'Grouped' })
  expect(await readGroups(page)).toEqual(['30 June (4)', '29 June (4)', '28 June (4)'])

  await page.click('th:first-child button')
  expect((await readGroups(page)).slice(0, 4)).toEqual([
    '30 June (1)',
    '29 June (1)',
    '28 June (1)',
    '29 June (1)',
  ])
  const name = await page.$eval('th:first-child button', button => button.textContent)
  expect(name).toBe('Recipientsorted ascending')
})

test('the keyboard opens a row by its name, and its cells stay cells', async () => {
  const page = await openScene('norva/data-tables/data-tables', { part: 'Grouped' })
  await page.focus('tbody button')
  await page.keyboard.press('Enter')
  const cell = await page.waitForSelector('[aria-current=true] ::-p-aria([role="cell"])')
  expect(await cell?.evaluate(({ textContent }) => textContent)).toBe('Ada')
})

test('more rows load once near the end', async () => {
  const page = await openScene('norva/data-tables/data-tables', { part: 'Grouped' })
  const countRows = () => page.$$eval('tbody tr:has(td button)', rows => rows.length)
  const scroll = (left: number, top: number) =>
    page.$eval('[data-testid=payments]', (root, ...to) => root.scrollTo(...to), left, top)

  await scroll(0, 100)
  await new Promise(resolve => setTimeout(resolve, 600)) // twice what a page takes
  expect(await countRows()).toBe(12)

  await scroll(0, 5000)
  await page.waitForFunction(() => document.querySelectorAll('tbody tr:has(td button)').length > 12)
  await new Promise(resolve => setTimeout(resolve, 600))
  expect(await countRows()).toBe(24)
})

test.each([
  { part: 'SmallPages', loads: '6 rows, 2 requests' },
  { part: 'FewRows', loads: '4 rows, 2 requests' },
])('rows load until they fill the table or end: $part', async ({ part, loads }) => {
  const page = await openScene('norva/data-tables/data-tables', { part })
  const readLoads = () => page.$eval('output', ({ textContent }) => textContent)
  await expect.poll(readLoads).toBe(loads)
  await new Promise(resolve => setTimeout(resolve, 600))
  expect(await readLoads()).toBe(loads)
})

test('a row opens by pointer and by key, but not through the link in it', async () => {
  const page = await openScene('norva/data-tables/data-tables', { part: 'Desktop' })
  const readOpened = () => page.$eval('p', ({ textContent }) => textContent)

  await page.click('tbody tr:nth-child(2) a')
  expect(await readOpened()).toBe('Opened: none')
  await page.click('tbody tr:nth-child(2) td:nth-child(2)')
  expect(await readOpened()).toBe('Opened: 1')
  await page.focus('tbody tr:nth-child(3) [data-row-button]')
  await page.keyboard.press('Enter')
  expect(await readOpened()).toBe('Opened: 2')
})

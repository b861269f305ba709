import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

const listRows = (page: Page) =>
  page.$$eval('[data-row]', rows => rows.map(row => Number(row.getAttribute('data-row'))))
const countRequests = (page: Page) =>
  page.$eval('[data-requests]', element => Number(element.getAttribute('data-requests')))

function scrollTo(page: Page, row: number): Promise<void> {
  return page.$eval(
    '.overflow-y-auto',
    (list, top) => {
      list.scrollTop = top
    },
    row * 48,
  )
}

test('a long list draws what is in sight, and asks once for each page', async () => {
  const page = await openScene('design/norva/long-lists/long-lists', { part: 'Pages' })
  await page.waitForSelector('[data-row]')
  expect((await listRows(page)).length).toBeLessThan(20)

  await scrollTo(page, 100)
  await page.waitForFunction(() => document.body.textContent.includes('200 rows'))
  expect(await countRequests(page)).toBe(1)

  await scrollTo(page, 200)
  await page.waitForFunction(() => document.body.textContent.includes('2 requests'))
  await new Promise(resolve => setTimeout(resolve, 1500))
  expect(await countRequests(page)).toBe(2) // a failed page is no reason to ask on and on
  const rows = await listRows(page)
  expect(rows.at(-1)).toBe(199)
  // The keyboard enters by the first row, also when the list was left further down.
  expect(rows[0]).toBe(0)
  expect(rows[1]).toBeGreaterThan(100)

  await page.click('::-p-text(To the top)')
  await page.waitForSelector('[data-row="1"]')
})

test('a search counts once the typing ends', async () => {
  const page = await openScene('design/norva/long-lists/long-lists')
  await page.focus('input')
  // Keys from outside the page may come too slowly to be one word.
  const settled = await page.evaluate(async () => {
    for (const letter of 'btc') {
      document.execCommand('insertText', false, letter)
      await new Promise(resolve => setTimeout(resolve))
    }
    return document.querySelector('[data-settled]')?.textContent
  })
  expect(settled).toBe('nothing yet')
  await page.waitForFunction(() => document.body.textContent.includes('“btc” after “”'))
})

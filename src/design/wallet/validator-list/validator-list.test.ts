import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('a list grows near its end and starts anew with another search', async () => {
  const page = await openScene('validator-list', { part: 'Picker' })
  await waitForRows(page, 20)
  for (const rows of [40, 45]) {
    await scrollToEnd(page)
    await waitForRows(page, rows)
  }

  await page.type('input', 'Validator')
  await waitForRows(page, 20)
  expect(await page.$eval(list, element => element.scrollTop)).toBe(0)

  await page.type('input', ' 99')
  await page.waitForSelector('b')
  expect(await page.$eval('b', element => element.textContent)).toBe('Validator 99')
})

test('pages follow until the container is full, which the keyboard then scrolls', async () => {
  const page = await openScene('validator-list', { part: 'LowRows' })
  await page.waitForFunction(() => document.querySelectorAll('p').length === 40)
  await page.waitForSelector('[tabindex="0"]:has(> p)')
})

test('a list that a server goes on with stays where it was', async () => {
  const page = await openScene('validator-list', { part: 'Pages' })
  const pages = 'main div:has(> p)'
  let place = 0
  for (const count of [20, 30, 50, 60, 80, 90]) {
    await page.waitForFunction(
      count => document.querySelectorAll('main p').length >= count,
      {},
      count,
    )
    const next = await page.$eval(pages, element => {
      const before = element.scrollTop
      element.scrollTop = element.scrollHeight
      return before
    })
    expect(next).toBeGreaterThanOrEqual(place)
    place = next
  }
  expect(place).toBeGreaterThan(1000)
})

const list = 'main div:has(> [role=group])'

const scrollToEnd = (page: Page) =>
  page.$eval(list, element => {
    element.scrollTop = element.scrollHeight
  })

const waitForRows = (page: Page, count: number) =>
  page.waitForFunction(
    count => document.querySelectorAll('[role=group]').length === count,
    {},
    count,
  )

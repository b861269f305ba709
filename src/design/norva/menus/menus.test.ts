import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

/** The focus follows a key a moment later. */
const waitForFocus = (page: Page, text: string) =>
  page.waitForFunction(text => document.activeElement?.textContent === text, {}, text)

test('a menu opens from a row by keyboard and gives the focus back', async () => {
  const page = await openScene('norva/menus/menus', { part: 'Menus' })
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await waitForFocus(page, 'Pay fees inTRON')
  await page.keyboard.press('Enter')
  await waitForFocus(page, 'TRON')
  await page.keyboard.press('ArrowDown')
  await waitForFocus(page, 'CELO')
  await page.keyboard.press('Enter')
  await waitForFocus(page, 'Pay fees inCELO')
})

test('a disabled entry does nothing and the next one runs', async () => {
  const page = await openScene('norva/menus/menus', { part: 'Menus' })
  const readChosen = () => page.$eval('p', ({ textContent }) => textContent)
  await page.click('[aria-label=Actions]')
  await page.locator('[role=menuitem]:nth-child(2)').click()
  expect(await readChosen()).toBe('Chosen: nothing')
  await page.click('[role=menuitem]:nth-child(3)')
  expect(await readChosen()).toBe('Chosen: remove')
})

test('a select keeps what is chosen', async () => {
  const page = await openScene('norva/menus/menus', { part: 'Selects' })
  await page.click('[role=combobox]')
  await waitForFocus(page, 'Lowest fee')
  await page.keyboard.press('ArrowDown')
  await waitForFocus(page, 'Custom')
  await page.keyboard.press('Enter')
  await page.waitForSelector('[role=listbox]', { hidden: true })
  expect(await page.$eval('[role=combobox]', ({ textContent }) => textContent)).toBe('Custom')
})

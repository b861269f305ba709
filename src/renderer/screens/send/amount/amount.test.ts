import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

const find = (id: string) => `[data-testid=${id}]`
const readText = (page: Page, id: string) =>
  page.$eval(find(id), ({ textContent }) => textContent.replaceAll('\u00a0', ' '))
const readField = (page: Page) =>
  page.$eval(find('send-amount-input'), input => {
    const { value, selectionStart } = input as HTMLInputElement
    return [value, selectionStart]
  })
/** The bridge answers, and everything is drawn once more. */
const settle = (page: Page) =>
  page.waitForSelector(`${find('send-review-button')}:not([aria-busy])`)

test('an amount is typed on either side, and what was typed stays under the caret', async () => {
  const page = await openScene('send/amount/amount', { part: 'Empty' })
  await page.waitForFunction(() => document.activeElement?.id === 'send-amount-input')
  await page.keyboard.type('0.00')
  await settle(page)
  expect(await readField(page)).toEqual(['0.00', 4])
  await page.keyboard.type('15')
  await settle(page)
  expect(await readField(page)).toEqual(['0.0015', 6])
  expect(await readText(page, 'send-amount-secondary-value')).toBe('$96.48')

  await page.click(find('send-toggle-input-mode-button'))
  await page.click(find('send-amount-input'), { count: 3 })
  await page.keyboard.type('100.10')
  await settle(page)
  expect(await readField(page)).toEqual(['100.10', 6])
  expect(await readText(page, 'send-amount-secondary-value')).toBe('0.00155624 BTC')

  await page.click(find('send-toggle-input-mode-button'))
  expect((await readField(page))[0]).toBe('0.00155624')
  await page.click(find('send-toggle-input-mode-button'))
  await page.focus(find('send-amount-input'))
  await page.keyboard.press('Home')
  await page.keyboard.type('9')
  await settle(page)
  expect(await readField(page)).toEqual(['9 100.10', 1])
})

test('a typed fee holds once it is confirmed and not before, and the side of the amount stays', async () => {
  const page = await openScene('send/amount/amount', { part: 'Typed' })
  async function openCustomFees() {
    await settle(page)
    await page.focus(find('send-fee-selector'))
    await page.keyboard.press('Enter')
    await page.waitForSelector('[role=menu] :focus')
    await page.focus(find('send-custom-fees'))
    await page.keyboard.press('Enter')
    await page.waitForSelector(find('send-custom-fee-feePerByte'))
    await page.click(find('send-custom-fee-feePerByte'), { count: 3 })
  }

  await page.locator(find('send-toggle-input-mode-button')).click()
  await openCustomFees()
  await page.keyboard.type('70')
  await page.click('[aria-label="Go back"]')
  await page.waitForSelector(find('send-amount-step'))
  expect(await readText(page, 'send-amount-secondary-value')).toContain('BTC')
  expect(await readText(page, 'send-fee-selector')).toBe('Medium')

  await openCustomFees()
  await page.keyboard.type('7.5')
  expect(await page.$(`${find('send-custom-fees-confirm')}:disabled`)).not.toBeNull()
  await page.keyboard.press('Backspace')
  await page.keyboard.press('Backspace')
  await page.waitForSelector(`${find('send-custom-fees-confirm')}:enabled`)
  await page.click(find('send-custom-fees-confirm'))
  await page.waitForSelector(find('send-amount-step'))
  await settle(page)
  expect(await readText(page, 'send-fee-selector')).toBe('Your own fee')
  expect(await readText(page, 'send-network-fees-row')).toContain('0.000007 BTC')
})

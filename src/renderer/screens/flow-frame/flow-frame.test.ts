import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

const read = (page: Page, id: string) =>
  page.$eval(`[data-testid=${id}]`, element =>
    element instanceof HTMLInputElement ? element.value : element.textContent.trim(),
  )

test('an amount is typed in either currency, and what was typed stays', async () => {
  const page = await openScene('flow-frame', { part: 'Fields' })
  await page.waitForSelector('[data-testid=send-amount-input]')
  await page.type('[data-testid=send-amount-input]', '2')
  expect(await read(page, 'send-countervalue-input')).toBe('1.06')

  await page.click('[data-testid=send-countervalue-input]', { count: 3 })
  await page.keyboard.type('100.01')
  expect(await read(page, 'send-countervalue-input')).toBe('100.01')
  expect(await read(page, 'transaction')).toBe('188698113')

  await page.click('[data-testid=send-use-max]')
  // All but the fee.
  await page.waitForFunction(() =>
    document
      .querySelector<HTMLInputElement>('[data-testid=send-amount-input]')
      ?.value.endsWith('234.49999'),
  )
})

test('the camera reads the first code that it sees, and is switched off', async () => {
  const page = await openScene('flow-frame', { part: 'Camera' })
  await page.waitForSelector('[data-testid=code]:not(:empty)')
  expect(await read(page, 'code')).toBe('ripple:rShop?amount=2')
  const camera = await page.evaluate('({ isOn: stream.active })')
  expect(camera).toEqual({ isOn: false })
})

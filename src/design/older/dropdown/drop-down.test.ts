import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('a selector shows what was chosen; disabled items cannot be', async () => {
  const page = await openScene('drop-down', { part: 'Selector' })
  await page.click('#order')
  await page.locator('#order-date').click()
  await new Promise(resolve => setTimeout(resolve, 300)) // the panel would go
  expect(await read(page)).toEqual({ value: 'By value', isOpen: true })
  await page.locator('#order-chain').click()
  await expect.poll(() => read(page)).toEqual({ value: 'By chain', isOpen: false })

  await page.click('#order')
  await page.waitForSelector('#order-name')
  await page.mouse.click(600, 400)
  await expect.poll(() => read(page)).toEqual({ value: 'By chain', isOpen: false })
})

test('the keyboard opens, chooses and closes, and finds itself back on the trigger', async () => {
  const page = await openScene('drop-down', { part: 'Selector' })
  const press = async (...keys: ('Tab' | 'Enter' | 'Escape')[]) => {
    for (const key of keys) await page.keyboard.press(key)
  }
  await press('Tab', 'Enter', 'Tab', 'Enter')
  await expect.poll(() => read(page)).toEqual({ value: 'By name', isOpen: false })
  await press('Enter', 'Tab', 'Escape')
  await expect.poll(() => read(page)).toEqual({ value: 'By name', isOpen: false })
  expect(await page.evaluate(() => document.activeElement?.id)).toBe('order')
})

async function read(page: Page) {
  const value = await page.$eval('#order', trigger => trigger.textContent)
  return { value, isOpen: (await page.$('#order-name')) !== null }
}

import type { Page } from 'puppeteer-core'
import { expect, it } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { openScene } from '#tests/gallery/open-scene.ts'
import { getLineColor } from './chart/extremes.ts'
import { getPriceDigits } from './price/price-digits.ts'

const dollar = findFiatCurrency('USD')?.units[0] as Unit

it.each([
  [84_000, '$84,000.00'],
  [0.5, '$0.50'],
  [0.1234, '$0.123'],
  [0.0000123456, '$0.000012'],
])('a price of %d reads %s', (price, expected) => {
  const cents = new BigNumber(price).times(100)
  const format = { showCode: true, ...getPriceDigits(dollar, cents) }
  expect(formatCurrencyUnit(dollar, cents, format)).toBe(expected)
})

it.each([
  [0.02, [100, 102], 'success'],
  [-0.02, [100, 98], 'error'],
  [-0.1, [100, 100], 'error'],
  [-0.00004, [1, 0.99996], 'muted'], // it reads "0.00%"
  // Money came in while prices fell, or went out while they rose.
  [-0.1, [100, 250], 'muted'],
  [0.1, [100, 50], 'muted'],
  [0, [100, 250], 'muted'],
])('a change of %d over a line of %j is drawn as %s', (percentage, values, tone) => {
  expect(getLineColor(percentage, values)).toContain(tone)
})

/** The padding of the gallery and the card around the header. */
const AROUND = 88
const scene = 'balance/balance'

it('offers the ranges in a list where pills have no room', async () => {
  const countPills = (page: Page) => page.$$eval('button[aria-pressed]', pills => pills.length)
  const page = await openScene(scene, { part: 'Portfolio', width: 500 + AROUND })
  expect(await countPills(page)).toBe(0)
  await page.setViewport({ width: 501 + AROUND, height: 768 })
  await page.waitForSelector('button[aria-pressed]')
  expect(await countPills(page)).toBe(5)
})

it('tells the balance under the pointer, and keeps it while the chart changes', async () => {
  const page = await openScene(scene, { part: 'Portfolio' })
  const canvas = await page.waitForSelector('canvas')
  const box = await canvas?.boundingBox()
  if (!canvas || !box) throw new Error('no chart is drawn')
  const readTooltip = () => page.$eval('canvas', ({ parentElement }) => parentElement?.textContent)

  await page.mouse.move(box.x + box.width / 2, box.y + 100, { steps: 2 })
  await page.waitForFunction(() => document.querySelector('canvas ~ div'))
  expect(await readTooltip()).toMatch(/^\$[\d,]+\.\d{2}\d+\/\d+\/\d{4}$/)

  await page.evaluate(() => document.querySelector<HTMLElement>('[aria-pressed=false]')?.click())
  await page.waitForFunction(
    () => document.querySelector('[aria-pressed=true]')?.textContent === '1D',
  )
  expect(await readTooltip()).toMatch(/^\$/)
  expect(await canvas.evaluate(element => element.isConnected)).toBe(true)

  await page.mouse.move(box.x, box.y - 50)
  await page.waitForFunction(() => !document.querySelector('canvas ~ div'))
})

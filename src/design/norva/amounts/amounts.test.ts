import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

const readField = (page: Page, name: string) =>
  page.$eval(`input[aria-label="${name}"]`, input => {
    const { value, selectionStart, scrollWidth, clientWidth } = input as HTMLInputElement
    return { value, caret: selectionStart, isCut: scrollWidth > clientWidth }
  })

test('an amount keeps its caret and shows all of its digits while it is typed', async () => {
  const page = await openScene('norva/amounts/amounts', { part: 'Fields' })
  await page.focus('input[aria-label="Empty"]')

  const steps: [key: string, value: string, caret: number][] = [
    ...[...'0012345,6'].map((key, index): [string, string, number] => {
      const value = ['0', '0', '1', '12', '123', '1 234', '12 345', '12 345.', '12 345.6'][index]
      return [key, value ?? '', value?.length ?? 0]
    }),
    ['Home', '12 345.6', 0],
    ['9', '912 345.6', 1],
    ['ArrowRight', '912 345.6', 2],
    ['ArrowRight', '912 345.6', 3],
    ['ArrowRight', '912 345.6', 4],
    ['Backspace', '91 345.6', 2],
    ['x', '91 345.6', 2],
    ['.', '91.3456', 3],
  ]
  for (const [key, value, caret] of steps) {
    await page.keyboard.press(key as 'Home')
    expect(await readField(page, 'Empty'), key).toEqual({ value, caret, isCut: false })
  }
})

test('an amount of nine signs is not cut in a dialog', async () => {
  const page = await openScene('norva/amounts/amounts', { part: 'Fields' })
  expect(await readField(page, 'Wide')).toMatchObject({ value: '453.99999', isCut: false })
})

test.each([
  ['Cents', '1,000', '1 000'],
  ['Cents', '1,234,567.891', '1 234 567.89'],
  ['Cents', '12.345', '12.34'],
  ['Cents', '1.2,345', '1.23'],
  ['Yen', '1,000', '1 000'],
  ['Yen', '1.50', '1.'],
  ['Empty', '1,234.5', '1 234.5'],
  ['Empty', '1,234,567', '1 234 567'],
  ['Empty', '1,234', '1.234'],
  ['German', '10.000', '10,000'],
  ['German', '1.234,5', '1 234,5'],
])('in the field %s, typing %s gives %s', async (name, typed, shown) => {
  const page = await openScene('norva/amounts/amounts', { part: 'Fields' })
  await page.focus(`input[aria-label="${name}"]`)
  await page.keyboard.type(typed)
  expect((await readField(page, name)).value).toBe(shown)
})

test('a balance longer than one can type stays whole when it is changed', async () => {
  const page = await openScene('norva/amounts/amounts', { part: 'Fields' })
  await page.focus('input[aria-label="Long"]')
  await page.keyboard.press('End')
  await page.keyboard.press('Backspace')
  expect(await readField(page, 'Long')).toMatchObject({
    value: '12 345 678 901.12345678',
    isCut: false,
  })
})

test('a balance reads as one text and moves only the digits that change', async () => {
  const page = await openScene('norva/amounts/amounts', { part: 'Displays' })
  const read = (button?: string) =>
    page.$eval(
      '[data-testid=balance]',
      async (balance, button) => {
        // Read at once: the digits soon rest.
        if (button) document.querySelector<HTMLElement>(button)?.click()
        await Promise.resolve()
        return {
          name: balance.getAttribute('aria-label'),
          text: balance.textContent,
          moving: balance.getAnimations({ subtree: true }).length,
        }
      },
      button,
    )
  expect(await read()).toEqual({ name: '$1,234.56', text: '$1,234.56', moving: 0 })
  expect(await read('button')).toEqual({ name: '$1,244.67', text: '$1,244.67', moving: 3 })
})

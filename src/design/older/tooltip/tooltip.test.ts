import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('a hint shows for the pointer and for the focus, and a click hides it', async () => {
  const page = await openScene('tooltip')
  await page.hover('[data-testid=above]')
  expect(await readHint(page)).toBe('Above the text')
  await page.click('[data-testid=above]')
  expect(await readHint(page)).toBeUndefined()

  await page.click('[data-testid=right]')
  expect(await readHint(page)).toBe('To its right, as long as it is hovered')

  await page.hover('[data-testid=disabled]')
  expect(await readHint(page)).toBeUndefined()

  await page.keyboard.press('Tab')
  expect(await readHint(page)).toBe('By keyboard too')
})

test('a long anchor stays inside its parent', async () => {
  const page = await openScene('tooltip', { part: 'LongAnchor' })
  const edges = await page.$eval('[data-testid=long]', text => {
    const anchor = text.parentElement
    return [anchor, anchor?.parentElement].map(box => box?.getBoundingClientRect().right ?? 0)
  })
  const padding = 16
  expect(edges[0]).toBe(Number(edges[1]) - padding)
})

async function readHint(page: Page) {
  await new Promise(resolve => setTimeout(resolve, 300)) // hints come and go
  const hints = await page.$$eval('[role=tooltip]', hints => hints.map(hint => hint.textContent))
  expect(hints.length).toBeLessThan(2)
  return hints[0]
}

import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('a hint shows for the pointer and for the focus, and a click hides it', async () => {
  const page = await openScene('tooltip')
  const readHints = () =>
    page.$$eval('[role=tooltip]', hints => hints.map(({ textContent }) => textContent))
  await page.hover('[data-testid=above]')
  await expect.poll(readHints).toEqual(['Above the text'])
  await page.click('[data-testid=above]')
  await expect.poll(readHints).toEqual([])

  await page.click('[data-testid=right]')
  await new Promise(resolve => setTimeout(resolve, 300)) // this one must not go
  await expect.poll(readHints).toEqual(['To its right, as long as it is hovered'])

  await page.hover('[data-testid=disabled]')
  await expect.poll(readHints).toEqual([])

  await page.keyboard.press('Tab')
  await expect.poll(readHints).toEqual(['By keyboard too'])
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

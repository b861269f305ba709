import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

const openPart = (part: string) => openScene('design/older/choices/choices', { part, width: 1024 })

test('a popover stands beside its anchor, inside the window, until the focus leaves', async () => {
  const page = await openPart('Popovers')
  const measure = (index: number) =>
    page.evaluate(index => {
      const anchor = document.querySelectorAll('main button')[index]?.getBoundingClientRect()
      const panel = document.body.lastElementChild?.getBoundingClientRect()
      if (!anchor || !panel) throw new Error('Nothing to measure')
      const middle = ({ x, y, width, height }: DOMRect) => ({ x: x + width / 2, y: y + height / 2 })
      const [a, p] = [middle(anchor), middle(panel)]
      return {
        left: anchor.left - panel.right,
        top: anchor.top - panel.bottom,
        bottom: panel.top - anchor.bottom,
        right: panel.left - anchor.right,
        offCentre: Math.min(Math.abs(a.x - p.x), Math.abs(a.y - p.y)),
        isInside: panel.left >= 0 && panel.right <= innerWidth,
      }
    }, index)

  for (const [index, side] of (['left', 'top', 'bottom', 'right'] as const).entries()) {
    await page.keyboard.press('Tab')
    await page.keyboard.press('Enter')
    await expect
      .poll(() => measure(index))
      .toMatchObject({
        [side]: expect.closeTo(20, 0),
        offCentre: expect.closeTo(0, 0),
        isInside: true,
      })
  }
  await page.keyboard.press('Tab')
  await expect.poll(() => page.$$('[aria-expanded=true]')).toEqual([])
  await expect
    .poll(() => page.evaluate(() => document.body.lastElementChild?.textContent))
    .not.toContain('paid')
})

test('the underline lies under the label of the active tab, also in a narrower window', async () => {
  const page = await openPart('Tabs')
  const measure = () =>
    page.$$eval('[role=tablist]', bars =>
      bars.map(bar => {
        const tab = bar.querySelector('[aria-selected=true]')?.getBoundingClientRect()
        const line = bar.lastElementChild?.getBoundingClientRect()
        if (!tab || !line) throw new Error('Nothing to measure')
        return [line.left - tab.left, tab.right - line.right].map(Math.round)
      }),
    )
  const expected = [
    [16, 16],
    [0, 16],
    [16, 16],
  ]
  await expect.poll(measure).toEqual(expected) // the fonts came after the first drawing
  await page.click('[role=tablist]:nth-child(3) [role=tab]:nth-child(2)')
  await page.setViewport({ width: 800, height: 600 })
  await page.waitForFunction(() => innerWidth === 800)
  await expect.poll(measure).toEqual(expected)
})

test('a switch turned by the keyboard keeps the focus', async () => {
  const page = await openPart('Toggles')
  const readFocused = () =>
    page.evaluate(() => {
      const element = document.activeElement
      return [element?.getAttribute('aria-label'), element?.getAttribute('aria-checked')]
    })
  while ((await readFocused())[0] !== 'Default') await page.keyboard.press('Tab')
  await page.keyboard.press('Space')
  expect(await readFocused()).toEqual(['Default', 'false'])
  await page.keyboard.press('Enter')
  expect(await readFocused()).toEqual(['Default', 'true'])
})

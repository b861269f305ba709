import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'
import { IconCollection } from './icon-collection.ts'
import { Check } from './icon-set.tsx'

test('every icon is drawn, and within its box', async () => {
  const page = await openScene('norva/icons/icons', { part: 'AllIcons' })
  const icons = await page.$$eval('li', items =>
    items.map(item => {
      const svg = item.querySelector('svg') as SVGSVGElement
      const { x, y, width, height } = svg.getBBox()
      const box = svg.viewBox.baseVal
      const fits = x >= 0 && y >= 0 && x + width <= box.width && y + height <= box.height
      return { name: item.textContent, isDrawn: Math.max(width, height) > 4, fits }
    }),
  )
  expect(icons.length).toBeGreaterThan(100)
  expect(icons.filter(({ isDrawn, fits }) => !isDrawn || !fits)).toEqual([])
})

test('a name from outside finds its icon or nothing', () => {
  expect(IconCollection.Check).toBe(Check)
  expect(IconCollection.constructor).toBeUndefined()
})

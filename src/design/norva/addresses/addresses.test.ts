import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('an address is large enough to compare, and copied without its gaps', async () => {
  const page = await openScene('norva/addresses/addresses', { part: 'WholeAddresses' })
  const { size, overflow, copied } = await page.$eval('.font-mono', element => {
    getSelection()?.selectAllChildren(element)
    const copied = getSelection()?.toString()
    return {
      size: Number.parseFloat(getComputedStyle(element).fontSize),
      overflow: element.scrollWidth - element.clientWidth,
      copied,
    }
  })
  expect(size).toBeGreaterThanOrEqual(16)
  expect(overflow).toBeLessThanOrEqual(0)
  expect(copied).toBe('bc1qar0srrr7xfkvy5l643lydnw9re59gtzzwf5mdq')
  const groups = '.font-mono:last-child .whitespace-nowrap'
  const shown = await page.$$eval(groups, all => all.map(group => group.textContent))
  expect(shown.slice(0, 3)).toEqual(['harbour-owner::', '1220', '542b'])
})

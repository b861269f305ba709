import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('an address shows its end in a narrow place too, with its last sign in the last place', async () => {
  const page = await openScene('design/wallet/operations/operations', { part: 'Addresses' })
  const gaps = await page.$$eval('bdi', ends =>
    ends.map(end => {
      const lastSign = new Range()
      const text = end.firstChild as Text
      lastSign.setStart(text, text.length - 1)
      lastSign.setEnd(text, text.length)
      const place = end.parentElement as HTMLElement
      return place.getBoundingClientRect().right - lastSign.getBoundingClientRect().right
    }),
  )
  expect(gaps).toHaveLength(12)
  expect(Math.max(...gaps.map(Math.abs))).toBeLessThan(5) // the indent
})

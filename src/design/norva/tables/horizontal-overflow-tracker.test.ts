// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { measureOverflow } from './horizontal-overflow-tracker.ts'

test.each([
  ['ltr', 0, false, true],
  ['ltr', 50, true, true],
  ['ltr', 99.5, true, false],
  ['rtl', 0, true, false],
  ['rtl', -50, true, true],
  ['rtl', -99.5, false, true],
])('%s at %d', (direction, scrollLeft, canScrollLeft, canScrollRight) => {
  const container = document.createElement('div')
  container.style.direction = direction
  document.body.append(container)
  Object.defineProperties(container, {
    scrollLeft: { value: scrollLeft },
    scrollWidth: { value: 300 },
    clientWidth: { value: 200 },
  })
  expect(measureOverflow(container)).toEqual({ canScrollLeft, canScrollRight })
})

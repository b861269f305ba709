import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

const readRoot = (page: Page) =>
  page.$eval('[aria-label=Coins]', root => {
    const { clientWidth, scrollWidth, tabIndex } = root as HTMLElement
    return { overflow: scrollWidth - clientWidth, tabIndex, role: root.getAttribute('role') }
  })

test('a table that scrolls sideways can be reached and named', async () => {
  const page = await openScene('norva/tables/tables', { part: 'Sideways', width: 1024 })
  expect(await readRoot(page)).toEqual({ overflow: 400, tabIndex: 0, role: 'region' })

  // Below the width of its layout it takes no more than its place.
  await page.setViewport({ width: 700, height: 600 })
  await page.waitForSelector('[aria-label=Coins]:not([role])')
  expect(await readRoot(page)).toEqual({ overflow: 0, tabIndex: -1, role: null })

  // Content that grows is noticed without a scroll.
  await page.$eval('[aria-label=Coins] table', table => {
    table.style.minWidth = '900px'
  })
  await page.waitForSelector('[aria-label=Coins][role=region]')
})

test('the group label and the header stay in view', async () => {
  const page = await openScene('norva/tables/tables', { part: 'Sideways' })
  const offsets = await page.$eval('[aria-label=Coins]', root => {
    const label = [...root.querySelectorAll('td div')].find(
      ({ textContent, children }) => textContent === 'Today' && children.length === 0,
    )
    const header = root.querySelector('th')
    Object.assign((root as HTMLElement).style, { height: '150px' })
    root.scrollTo(300, 100)
    const { left, top } = root.getBoundingClientRect()
    return {
      label: (label?.getBoundingClientRect().left ?? 0) - left,
      header: (header?.getBoundingClientRect().top ?? 0) - top,
    }
  })
  expect(offsets).toEqual({ label: 12, header: 0 })
})

test('a column hidden on narrow pages leaves no gap, also below group headers', async () => {
  const page = await openScene('norva/tables/tables', { part: 'NoBackground', width: 900 })
  const gap = await page.$eval('table', table => {
    const cells = [...table.querySelectorAll('tbody tr:nth-child(2) td')]
    const end = Math.max(...cells.map(cell => cell.getBoundingClientRect().right))
    return table.getBoundingClientRect().right - end
  })
  expect(gap).toBe(0)
})

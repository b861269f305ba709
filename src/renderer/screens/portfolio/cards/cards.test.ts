import type { Page } from 'puppeteer-core'
import { expect, it } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'
import { chooseTopArea } from './choose-top-area.ts'

const scene = 'screens/portfolio/cards/cards'
const slide = 'div:has(> [inert]) > :not([inert])'

it.each([
  [false, false, 'carousel', [0, 1, 2]],
  [false, true, 'stacked-leading', [0, 1, 2]],
  [true, false, 'braze-grid', [1, 2]],
  [true, true, 'braze-grid', [1]],
])(
  'places in the grid: %s, a leading slide: %s, gives %s of the cards %j',
  (hasPlacement, hasLeadingSlide, layout, indexes) => {
    const cards = [
      { id: 'bare', icon: ' ' },
      { id: 'b', icon: 'Gift' },
      { id: 'c', icon: 'Bell' },
    ]
    const area = chooseTopArea(cards, { hasPlacement, hasLeadingSlide })
    expect(area.layout).toBe(layout)
    expect(area.entries.map(({ index }) => index)).toEqual(indexes)
    expect(area.entries[0]?.displayedPosition).toBe(hasLeadingSlide ? 1 : 0)
  },
)

it('shows the second card of the grid where it has 703 pixels', async () => {
  const countCards = async (width: number) => {
    const page = await openScene(scene, { part: 'Grid', width: width + 48 })
    return page.$$eval('.grid > *', cards => cards.filter(card => card.checkVisibility()).length)
  }
  expect(await countCards(702)).toBe(1)
  expect(await countCards(703)).toBe(2)
})

it('reports each movement of the user once, and none of its own', async () => {
  const page = await openScene(scene, { part: 'Movements' })
  const read = () => page.$eval('output', ({ textContent }) => textContent)
  await page.waitForFunction(() => document.querySelector('[inert]')?.textContent === 'One')
  expect(await read()).toBe('')

  await page.click('[aria-label="Scroll right"]')
  expect(await read()).toBe(' next')

  // Too short to change anything; the next turn is the carousel's own.
  await drag(page, 100)
  await page.mouse.move(200, 500)
  const shown = await readShown(page)
  await expect.poll(() => readShown(page)).not.toBe(shown)
  expect(await read()).toBe(' next')

  await drag(page, 700)
  await expect.poll(read).toBe(' next prev')
})

const readShown = (page: Page) => page.$eval(slide, ({ textContent }) => textContent)

/** Its length decides, not its speed. */
async function drag(page: Page, distance: number) {
  await page.mouse.move(200, 50) // which stops the carousel
  await page.locator(slide).hover()
  await page.mouse.move(200, 50)
  await page.mouse.down()
  await page.mouse.move(200 + distance, 50, { steps: 10 })
  await new Promise(resolve => setTimeout(resolve, 300))
  await page.mouse.up()
}

import { afterAll, beforeAll, expect, test } from 'vitest'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld()
  await world.setUp()
})
afterAll(() => world?.end())

test('the market leads to a coin and back, and keeps its favourites', async () => {
  const { page, click, sees, close } = await world.start()
  await page.evaluate(() => location.replace('#/market'))
  await sees('Ethereum')

  // The second page of the list comes as its first one ends.
  const scrollTop = () => page.$eval('#page-scroller', ({ scrollTop }) => scrollTop)
  await page.$eval('#page-scroller', area => area.scrollTo(0, area.scrollHeight))
  await sees('#51')
  const row = page.locator('::-p-aria([role="row"]) ::-p-text(#51)')
  await row.hover() // scrolls to it
  const place = await scrollTop()
  await row.click()
  await sees('Market price')
  await click('::-p-aria(Options for this asset)')
  await click('::-p-text(Add to favourites)')
  await click('::-p-aria(Back[role="button"])')
  await sees('#51')
  expect(await scrollTop()).toBe(place)
  await close()

  const again = await world.start()
  await again.page.evaluate(() => location.replace('#/market'))
  await again.click('::-p-text(Favourites)')
  await again.page.waitForFunction(
    () => document.querySelectorAll('[role=rowgroup] [role=row]').length === 1,
  )
})

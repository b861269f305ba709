import type { Page } from 'puppeteer-core'
import { showScene, startGalleryBrowser } from '#tests/gallery/gallery-browser.mjs'
import { type Bench, compare } from '../../../../../scripts/bench/bench.ts'

const ROUNDS = 20

const bench: Bench = async () => {
  const browser = await startGalleryBrowser()
  try {
    const page = await showScene(browser, 'chart/chart-speed')
    for (const name of ['Line chart', 'Balance chart']) {
      await compare({
        what: `${name} of a year`,
        ours: () => timeDrawing(page, name),
        against: 'the chart library alone',
        theirs: () => timeDrawing(page, 'Library alone'),
        aim: 2,
      })
    }
  } finally {
    await browser.close()
  }
}
export default bench

/** All that the page does for one drawing: scripts, layout and paint. */
async function timeDrawing(page: Page, name: string): Promise<number> {
  const draw = (rounds: number) =>
    page.evaluate(
      async ({ name, rounds }) => {
        const buttons = [...document.querySelectorAll('button')]
        for (let round = 0; round < rounds; round++) {
          buttons.find(({ textContent }) => textContent === name)?.click()
          await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
        }
      },
      { name, rounds },
    )
  await draw(ROUNDS) // so that all code has been compiled
  const before = await page.metrics()
  await draw(ROUNDS)
  const after = await page.metrics()
  return (((after.TaskDuration ?? 0) - (before.TaskDuration ?? 0)) * 1000) / ROUNDS
}

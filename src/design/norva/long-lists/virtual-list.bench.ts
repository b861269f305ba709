import { showScene, startGalleryBrowser } from '#tests/gallery/gallery-browser.mjs'
import { type Bench, report } from '../../../../scripts/bench/bench.ts'

/** From here on a person notices that the page hangs. */
const LONG_TASK = 50

const bench: Bench = async () => {
  const browser = await startGalleryBrowser()
  try {
    const page = await showScene(browser, 'design/norva/long-lists/long-lists', {
      part: 'ManyRows',
    })
    const ours = await page.evaluate(async () => {
      const list = document.querySelector('.overflow-y-auto')
      let longest = 0
      for (let frame = 0; frame < 140; frame++) {
        const start = performance.now()
        list?.scrollBy(0, 5000)
        await new Promise(requestAnimationFrame)
        await new Promise(resolve => setTimeout(resolve)) // the rows are drawn by now
        longest = Math.max(longest, performance.now() - start)
      }
      if (!document.querySelector('[data-row="10000"]')) throw new Error('The end was not reached')
      return longest
    })
    const what = '10000 rows, longest frame of scrolling through them'
    report({ what, ours, against: 'a long task', theirs: LONG_TASK, aim: 1 })
  } finally {
    await browser.close()
  }
}
export default bench

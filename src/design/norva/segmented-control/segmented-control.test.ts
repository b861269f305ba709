import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

/** How far the highlight is from the chosen option, on its left and on its right. */
const measurePill = (page: Page) =>
  page.$eval('[role=radiogroup]', group => {
    const option = group.querySelector('[aria-checked=true]')?.getBoundingClientRect()
    const pill = group.lastElementChild?.getBoundingClientRect()
    if (!option || !pill) throw new Error('Nothing is chosen')
    return [pill.left - option.left, pill.right - option.right].map(Math.round)
  })

test('the highlight starts under the chosen option, slides to the next and follows its width', async () => {
  const page = await openScene('norva/segmented-control/segmented-control', { part: 'Appearances' })
  expect(await measurePill(page)).toEqual([0, 0])

  await page.$eval('[role=radiogroup] > :last-child', pill => {
    pill.addEventListener('transitionrun', () => pill.setAttribute('data-slides', ''))
  })
  await page.click('[role=radio]:nth-child(3)')
  await page.waitForSelector('[data-slides]')
  await expect.poll(() => measurePill(page)).toEqual([0, 0])

  await page.setViewport({ width: 700, height: 600 })
  await page.waitForFunction(() => innerWidth === 700)
  await expect.poll(() => measurePill(page)).toEqual([0, 0])
})

test('what does not fit is centred on the choice and scrolls by its arrows', async () => {
  const page = await openScene('norva/segmented-control/segmented-control', { part: 'Overflowing' })
  const measure = () =>
    page.$eval('[role=radiogroup]', group => {
      const container = group.parentElement as HTMLElement
      const option = group.querySelector('[aria-checked=true]') as HTMLElement
      const middle = container.scrollLeft + container.clientWidth / 2
      return {
        offCentre: Math.round(Math.abs(option.offsetLeft + option.offsetWidth / 2 - middle)),
        scrollLeft: container.scrollLeft,
        arrows: [...document.querySelectorAll('button[tabindex="-1"]')].map(
          arrow => !(arrow as HTMLButtonElement).disabled,
        ),
      }
    })

  await expect.poll(async () => (await measure()).arrows).toEqual([true, true])
  expect((await measure()).offCentre).toBeLessThan(30) // the fonts came after the first drawing
  // Then each click has scrolled by the time that it returns.
  await page.emulateMediaFeatures([{ name: 'prefers-reduced-motion', value: 'reduce' }])
  for (let click = 0; click < 3; click++)
    if ((await measure()).scrollLeft > 0) await page.click('button[tabindex="-1"]')
  await expect.poll(measure).toMatchObject({ scrollLeft: 0, arrows: [false, true] })
})

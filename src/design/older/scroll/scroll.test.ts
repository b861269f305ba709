import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('the lower edge of a modal fades while its content does not fit', async () => {
  const page = await openScene('scroll', { part: 'ModalParts' })
  await expect.poll(() => readFades(page)).toEqual({ long: '1', short: '0', clipped: '0' })

  await page.click('[data-testid=shrink]')
  await expect.poll(() => readFades(page)).toEqual({ long: '1', short: '1', clipped: '0' })
})

const readFades = (page: Page) =>
  page.$$eval('[data-testid]:not(button)', modals =>
    Object.fromEntries(
      modals.map(modal => {
        const fade = modal.firstElementChild?.lastElementChild
        return [modal.getAttribute('data-testid'), fade && getComputedStyle(fade).opacity]
      }),
    ),
  )

test('the invitation to scroll is there only at the top of the page', async () => {
  const page = await openScene('scroll', { part: 'Page' })
  const readHint = () => page.$eval('#page-scroller + *', hint => getComputedStyle(hint).opacity)
  for (const [top, opacity] of [
    [0, '1'],
    [50, '0'],
    [0, '1'],
  ] as const) {
    await page.$eval('#page-scroller', (scroller, top) => scroller.scrollTo(0, top), top)
    await expect.poll(readHint).toBe(opacity)
  }
})

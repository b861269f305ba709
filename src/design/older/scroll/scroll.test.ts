import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('the lower edge of a modal fades while its content does not fit', async () => {
  const page = await openScene('scroll', { part: 'ModalParts' })
  expect(await readFades(page)).toEqual({ long: '1', short: '0', clipped: '0' })

  await page.click('[data-testid=shrink]')
  expect(await readFades(page)).toEqual({ long: '1', short: '1', clipped: '0' })
})

const readFades = (page: Page) =>
  page.$$eval('[data-testid]:not(button)', async modals => {
    await new Promise(resolve => setTimeout(resolve, 300)) // the fade itself
    return Object.fromEntries(
      modals.map(modal => {
        const fade = modal.firstElementChild?.lastElementChild
        return [modal.getAttribute('data-testid'), fade && getComputedStyle(fade).opacity]
      }),
    )
  })

test('the invitation to scroll is there only at the top of the page', async () => {
  const page = await openScene('scroll', { part: 'Page' })
  const scrollTo = (top: number) =>
    page.$eval(
      '#page-scroller',
      async (scroller, top) => {
        scroller.scrollTop = top
        await new Promise(resolve => setTimeout(resolve, 300))
        const hint = scroller.nextElementSibling
        return hint && getComputedStyle(hint).opacity
      },
      top,
    )
  expect([await scrollTo(0), await scrollTo(50), await scrollTo(0)]).toEqual(['1', '0', '1'])
})

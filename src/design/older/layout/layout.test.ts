import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('boxes keep their own rules and put space between their children', async () => {
  const page = await openScene('design/older/layout/layout', { part: 'Boxes' })
  const boxes = await page.$$eval('[data-testid]', elements =>
    elements.map(element => {
      const { display, flexDirection } = getComputedStyle(element)
      const margins = [...element.children].map(child => {
        const { marginTop, marginLeft } = getComputedStyle(child)
        return `${marginTop} ${marginLeft}`
      })
      return { display, flexDirection, margins }
    }),
  )
  expect(boxes).toEqual([
    {
      display: 'flex',
      flexDirection: 'row',
      margins: ['0px 0px', '0px 8px', '0px 24px', '0px 8px'],
    },
    { display: 'flex', flexDirection: 'column', margins: ['0px 0px', '8px 0px'] },
    { display: 'flex', flexDirection: 'column', margins: ['0px 0px'] },
  ])
})

test('a tabbable box answers keys only after the focus came by keyboard', async () => {
  const page = await openScene('design/older/layout/layout', { part: 'Tabbables' })

  await page.click('[data-testid=press]')
  await page.keyboard.press('Enter')
  expect(await readPresses(page)).toEqual({ presses: '1', ring: false })

  await page.keyboard.press('Tab')
  await page.keyboard.down('Shift')
  await page.keyboard.press('Tab')
  await page.keyboard.up('Shift')
  await page.keyboard.press('Enter')
  await page.keyboard.press('Space')
  expect(await readPresses(page)).toEqual({ presses: '3', ring: true })

  // The button inside answers alone, and the disabled box takes no focus.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  expect(await readPresses(page)).toEqual({ presses: '13', ring: false })
})

async function readPresses(page: Page) {
  const presses = await page.$eval('[data-testid=presses]', element => element.textContent)
  const ring = await page.$eval(
    '[data-testid=press]',
    element => getComputedStyle(element).boxShadow !== 'none',
  )
  return { presses, ring }
}

import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

const drawer = '#modals > div'
const overlay = '[data-testid=drawer-overlay]'
const modal = '[role=dialog][data-state=open]'

/** A click on a panel that still moves would close it. */
async function openDrawer(page: Page): Promise<void> {
  await page.click('button')
  await page.waitForFunction(
    overlay => {
      const element = document.querySelector(overlay)
      return (
        element && getComputedStyle(element).opacity === '1' && !document.getAnimations().length
      )
    },
    {},
    overlay,
  )
}

/** What has the focus, by its text or its name. */
const readFocus = () => {
  const { textContent, ariaLabel } = document.activeElement as HTMLElement
  return ariaLabel ?? textContent
}

test('a drawer waits 250 ms, slides in, and leaves the page 750 ms after it is closed', async () => {
  const page = await openScene('design/older/drawer/drawer', { part: 'Headers', width: 1000 })
  const times = await page.evaluate(async drawer => {
    const readLeft = () => document.querySelector(`${drawer} header`)?.getBoundingClientRect().left
    async function time(cause: string, lasts: () => boolean) {
      const start = performance.now()
      document.querySelector<HTMLElement>(cause)?.click()
      do await new Promise(requestAnimationFrame)
      while (lasts())
      return performance.now() - start
    }
    const waits = await time('button', () => readLeft() === 1000)
    await time('none', () => readLeft() !== 500)
    const stays = await time(`${drawer} [aria-label=Close]`, () => readLeft() !== undefined)
    return { waits, stays }
  }, drawer)
  expect(times.waits).toBeGreaterThanOrEqual(250)
  expect(times.stays).toBeGreaterThanOrEqual(750)
})

test.each([
  { window: 1000, left: 500, width: 500 },
  { window: 400, left: 80, width: 320 },
])('in a window of $window px a drawer is $width px wide', async ({ window, ...box }) => {
  const page = await openScene('design/older/drawer/drawer', { part: 'Layers', width: window })
  await openDrawer(page)
  const panel = await page.$eval(`${drawer} header`, header => {
    const { left, width } = (header.parentElement as Element).getBoundingClientRect()
    return { left, width }
  })
  expect(panel).toEqual(box)
})

test('Escape and the focus belong to the layer on top', async () => {
  const page = await openScene('design/older/drawer/drawer', { part: 'Layers' })
  await openDrawer(page)
  await page.click(`${drawer} button:not([aria-label])`)
  await page.waitForSelector(modal)

  for (let press = 0; press < 5; press++) {
    await page.keyboard.press('Tab')
    expect(await page.$eval(modal, modal => modal.contains(document.activeElement))).toBe(true)
  }

  await page.keyboard.press('Escape')
  await page.waitForSelector(modal, { hidden: true })
  await expect.poll(() => page.evaluate(readFocus)).toBe('Remove account')
  expect(await page.$(drawer)).not.toBeNull()

  await page.keyboard.press('Escape')
  await expect.poll(() => page.evaluate(readFocus)).toBe('Open drawer')
})

test('the keyboard does not reach what a drawer covers, also without a trap', async () => {
  const page = await openScene('design/older/drawer/drawer', { part: 'Headers', width: 1000 })
  const opener = '::-p-text(Without a trap)'
  await page.locator(opener).click()
  await page.waitForFunction(
    drawer => document.querySelector(drawer)?.contains(document.activeElement),
    {},
    `${drawer}[role=dialog]`,
  )
  for (let press = 0; press < 9; press++) {
    await page.keyboard.press('Tab')
    expect(await page.$eval('#root', root => root.contains(document.activeElement))).toBe(false)
  }
  await page.keyboard.press('Escape')
  await expect.poll(() => page.evaluate(readFocus)).toBe('Without a trap')
})

test('a page that takes the place of an open drawer begins with the focus in its field', async () => {
  const page = await openScene('design/older/drawer/drawer', { part: 'Replaced' })
  await page.locator('::-p-text(Lock)').click()
  await page.waitForSelector('input')
  expect(await page.evaluate(readFocus)).toBe('Password')
})

test('a drawer stays while the device is busy', async () => {
  const page = await openScene('design/older/drawer/drawer', { part: 'Layers' })
  await openDrawer(page)
  const closeButton = `${drawer} button[aria-label=Close]`
  expect(await page.$(closeButton)).not.toBeNull()

  await page.click(`${drawer} input[type=checkbox]`)
  await page.waitForSelector(closeButton, { hidden: true })
  await page.keyboard.press('Escape')
  await page.mouse.click(20, 300)
  // Closed, it would leave the page.
  await new Promise(resolve => setTimeout(resolve, 1000))
  expect(await page.$eval(overlay, overlay => getComputedStyle(overlay).opacity)).toBe('1')

  await page.click(`${drawer} input[type=checkbox]`)
  await page.waitForSelector(closeButton)
  await page.mouse.click(20, 300)
  await page.waitForSelector(drawer, { hidden: true })
})

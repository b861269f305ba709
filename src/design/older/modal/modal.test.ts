import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

const modal = '[role=dialog]'

test('a modal closes by its backdrop, once, and tells its owner nothing else', async () => {
  const page = await openScene('design/older/modal/modal')
  const readHidings = () =>
    page.$eval('[data-hidings]', owner => owner.getAttribute('data-hidings'))
  await page.click('[data-hidings] button')
  await page.waitForSelector(modal)

  // Text selected with the pointer ends up beside the panel.
  await page.mouse.move(512, 384)
  await page.mouse.down()
  await page.mouse.move(100, 384)
  await page.mouse.up()
  expect(await page.$(modal)).not.toBeNull()
  expect(await readHidings()).toBe('0')

  await page.mouse.click(100, 384)
  expect(await page.$(modal)).toBeNull()
  expect(await readHidings()).toBe('1')
})

test('long content scrolls between the title and the buttons of a small window', async () => {
  const page = await openScene('design/older/modal/modal', { width: 360, height: 400 })
  await page.evaluate(() => {
    const buttons = [...document.querySelectorAll('button')]
    buttons.find(({ textContent }) => textContent === 'Long')?.click()
  })
  await page.waitForSelector(modal)
  const boxes = await page.$eval(modal, panel => {
    const getBox = (element: Element) => {
      const { left, right, top, bottom } = element.getBoundingClientRect()
      return { left, right, top, bottom }
    }
    const text = panel.querySelector('p') as Element
    const area = text.parentElement as Element
    area.scrollTop = 100
    return {
      panel: getBox(panel),
      footer: getBox(panel.lastElementChild as Element),
      scrolled: area.scrollTop,
    }
  })
  expect(boxes.panel).toEqual({ left: 16, right: 344, top: 24, bottom: 376 })
  expect(boxes.footer.bottom).toBe(376)
  expect(boxes.scrolled).toBe(100)
})

test.each([
  { first: 'modal', second: 'dialog' },
  { first: 'dialog', second: 'modal' },
])('a $second above a $first scrolls, and takes Escape and the focus for itself', async layers => {
  const page = await openScene('design/older/modal/modal', { part: 'WithDialogs' })
  const readTitles = () => page.$$eval(`${modal} h2`, all => all.map(title => title.textContent))
  const title = { modal: 'Modal', dialog: 'Dialog' }
  const clickButton = (text: string) => page.locator(`::-p-text(${text})`).click()

  await clickButton(`${title[layers.first as 'modal']} first`)
  await clickButton(`Open ${layers.second}`)
  await expect.poll(readTitles).toHaveLength(2)
  await page.mouse.move(512, 384)
  await page.mouse.wheel({ deltaY: 100 })
  const isScrolled = () =>
    page.$$eval('p', texts => texts.some(({ parentElement }) => parentElement?.scrollTop))
  await expect.poll(isScrolled).toBe(true)

  await page.keyboard.press('Escape')
  await expect.poll(readTitles).toEqual([title[layers.first as 'modal']])
  await expect
    .poll(() => page.evaluate(() => document.activeElement?.textContent))
    .toBe(`Open ${layers.second}`)
  await page.keyboard.press('Escape')
  await expect.poll(readTitles).toEqual([])
})

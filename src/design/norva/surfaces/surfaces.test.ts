import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('the close button of a card that can be clicked closes it and does nothing else', async () => {
  const page = await openScene('norva/surfaces/tiles/tiles', { part: 'MediaCards' })
  const readCounts = () => page.$eval('[data-testid=counts]', element => element.textContent)
  await page.click('button')
  await page.keyboard.press('Enter')
  expect(await readCounts()).toBe('0 2')
  await page.click('[data-testid=counts]')
  await page.focus('[role=button]')
  await page.keyboard.press('Enter')
  expect(await readCounts()).toBe('2 2')
})

test('a dialog fades away with what it showed, and gives the focus back at once', async () => {
  const page = await openScene('norva/surfaces/dialog/dialog', { part: 'Dialogs' })
  await page.click('button')
  await page.waitForSelector('[role=dialog] p')
  await page.$eval('button', button => {
    button.addEventListener('focus', () => {
      const closing = document.querySelector('[role=dialog][data-state=closed] p')
      button.dataset.seen = closing?.textContent ?? 'nothing'
    })
  })
  await page.keyboard.press('Escape')
  await page.waitForSelector('[data-seen]')
  expect(await page.$eval('button:focus', button => button.dataset.seen)).toBe('Account 1')
  await expect.poll(() => page.$('[role=dialog]')).toBeNull()
})

test('a double click opens a dialog, and a later click beside it closes it', async () => {
  const page = await openScene('norva/surfaces/dialog/dialog', { part: 'Dialogs' })
  const openedAt = await page.evaluate(() => {
    document.querySelector('button')?.click()
    return performance.now()
  })
  await page.waitForSelector('[role=dialog][data-state=open]')
  const isOpenAfterPress = (timeStamp: number) =>
    page.evaluate(async timeStamp => {
      const press = new PointerEvent('pointerdown', { bubbles: true })
      // However long a busy machine takes to come here.
      Object.defineProperty(press, 'timeStamp', { value: timeStamp })
      const overlay = document.querySelector<HTMLElement>('[data-slot=dialog-overlay]')
      overlay?.dispatchEvent(press)
      overlay?.click()
      await new Promise(requestAnimationFrame)
      return document.querySelector('[role=dialog][data-state=open]') !== null
    }, timeStamp)
  expect(await isOpenAfterPress(openedAt + 100)).toBe(true)
  await expect.poll(() => isOpenAfterPress(openedAt + 60_000)).toBe(false)
})

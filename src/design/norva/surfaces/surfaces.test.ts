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
  await page.keyboard.press('Escape')
  const closing = await page.evaluate(async () => {
    await new Promise(resolve => setTimeout(resolve, 50))
    return {
      text: document.querySelector('[role=dialog][data-state=closed] p')?.textContent,
      focus: document.activeElement?.textContent,
    }
  })
  expect(closing).toEqual({ text: 'Account 1', focus: 'Short' })
  await expect.poll(() => page.$('[role=dialog]')).toBeNull()
})

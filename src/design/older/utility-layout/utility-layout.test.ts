import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

const scene = 'design/older/utility-layout/utility-layout'

test('a dialog asks its owner to close once for each time that it was open', async () => {
  const page = await openScene(scene, { part: 'SteppedDialogs' })
  const readOpener = () => page.$eval('button', button => button.textContent)
  for (const times of [1, 2]) {
    await page.click('button')
    await page.waitForSelector('[role=dialog]')
    await page.evaluate(() => {
      const close = document.querySelector<HTMLElement>('[role=dialog] [aria-label=Close]')
      close?.click()
      close?.click()
    })
    await page.keyboard.press('Escape')
    await expect.poll(() => page.$('[role=dialog]')).toBeNull()
    expect(await readOpener()).toBe(`Closed ${times} times`)
  }
})

test('a row has an arrow wherever there is more to see', async () => {
  const page = await openScene(scene, { part: 'Scrollers' })
  const readArrows = () =>
    page.$$eval('[data-testid=scroller] button', buttons =>
      buttons.map(({ ariaLabel, parentElement }) => {
        const { opacity } = getComputedStyle(parentElement as Element)
        return `${ariaLabel} ${opacity}`
      }),
    )
  expect(await readArrows()).toEqual(['Scroll right 0'])

  await page.hover('[data-testid=scroller]')
  await expect.poll(readArrows).toEqual(['Scroll right 1'])
  await page.click('[data-testid=scroller] button')
  await expect.poll(readArrows).toEqual(['Scroll left 1', 'Scroll right 1'])

  // Its content shrinks until all of it fits, without any scrolling.
  await page.click('[data-testid=scroller] ~ button')
  await expect.poll(readArrows).toEqual([])
})

import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

const openChart = () => openScene('norva/charts/charts', { part: 'PriceOverTime', width: 1024 })

const readChart = (page: Page) =>
  page.$eval('[role=slider]', slider => {
    const { left, width, top, height } = slider.getBoundingClientRect()
    const index = Number(slider.getAttribute('aria-valuenow'))
    const text = slider.getAttribute('aria-valuetext')
    const shown = document.querySelector('[data-testid=scrubbed]')?.textContent ?? ''
    return { left, width, middle: top + height / 2, index, shown, isReadOut: text?.endsWith(shown) }
  })

test('the scrubber follows the pointer, jumps to marks and lets go outside the chart', async () => {
  const page = await openChart()
  const { left, width, middle, index: last, shown: latest } = await readChart(page)
  const step = width / last

  await page.mouse.move(left + 10.2 * step, middle)
  await expect.poll(() => readChart(page)).toMatchObject({ index: 10, isReadOut: true })

  const lowest = 23
  await page.mouse.move(left + lowest * step - 11, middle)
  await expect.poll(() => readChart(page)).toMatchObject({ index: lowest })

  await page.mouse.move(left + width / 2, middle + 400)
  await expect.poll(() => readChart(page)).toMatchObject({ index: last, shown: latest })
})

test('the arrow keys move the scrubber, and another range starts anew', async () => {
  const page = await openChart()
  const { index: last } = await readChart(page)
  await page.keyboard.press('Tab')
  for (const key of ['ArrowLeft', 'ArrowLeft', 'ArrowRight'] as const)
    await page.keyboard.press(key)
  expect(await readChart(page)).toMatchObject({ index: last - 1, isReadOut: true })
  await page.keyboard.press('Home')
  expect(await readChart(page)).toMatchObject({ index: 0 })

  // Without a move of the focus, as when the data is exchanged from elsewhere.
  await page.keyboard.press('End')
  await page.$eval('[role=radio]', option => (option as HTMLElement).click())
  expect(await readChart(page)).toMatchObject({ index: 7, isReadOut: true })
})

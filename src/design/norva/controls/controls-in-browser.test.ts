import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('the native input lies over its drawing and answers pointer and keys', async () => {
  const page = await openScene('norva/controls/fields', { part: 'Toggles' })
  const readStates = () =>
    page.$$eval('input', inputs => inputs.map(input => input.dataset.state === 'checked'))
  const before = await readStates()

  // In the middle of each drawing, where a click must meet the input.
  for (const drawing of await page.$$('input + span')) {
    const box = await drawing.boundingBox()
    if (box) await page.mouse.click(box.x + box.width / 2, box.y + box.height / 2)
  }
  const isDisabled = await page.$$eval('input', inputs => inputs.map(input => input.disabled))
  const toggled = before.map((isOn, index) => isOn !== !isDisabled[index])
  await expect.poll(readStates).toEqual(toggled)

  await page.focus('input')
  await page.keyboard.press('Space')
  await expect.poll(async () => (await readStates())[0]).toBe(before[0])
})

test('a field offers to clear only what is typed', async () => {
  const page = await openScene('norva/controls/fields', { part: 'SearchFields' })
  const isClearShown = () => page.$eval('button', button => button.checkVisibility())
  expect(await isClearShown()).toBe(false)
  // The magnifier belongs to the field.
  await page.click('label svg')
  await page.keyboard.type('bit')
  expect(await isClearShown()).toBe(true)
  await page.click('button')
  expect(await page.$eval('input', input => input.value)).toBe('')
  expect(await isClearShown()).toBe(false)
})

test('a tooltip opens for the keyboard and closes on Escape', async () => {
  const page = await openScene('norva/controls/buttons', { part: 'IconButtons' })
  await page.keyboard.press('Tab')
  const tooltip = await page.waitForSelector('[data-slot="tooltip-content"]')
  expect(await tooltip?.evaluate(content => content.firstChild?.textContent)).toBe('Copy xs')
  await page.keyboard.press('Escape')
  await page.waitForSelector('[data-slot="tooltip-content"]', { hidden: true })
})

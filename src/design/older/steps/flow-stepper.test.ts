import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('a flow goes on and back, and keeps the focus although its buttons change', async () => {
  const page = await openScene('design/older/steps/steps', { part: 'Stepper' })
  const readState = () =>
    page.evaluate(() => {
      const modal = document.querySelector('[role=dialog]')
      return {
        step: modal?.querySelector('[aria-current=step]')?.textContent,
        hasBack: modal?.querySelector('[aria-label="Go back"]') !== null,
        hasFocus: modal?.contains(document.activeElement),
      }
    })
  const press = (button: string) => page.locator(`::-p-aria(${button}[role="button"])`).click()

  await press('Stake')
  await press('Continue')
  await expect.poll(readState).toEqual({ step: 'Device', hasBack: true, hasFocus: true })
  await press('Go back')
  await expect.poll(readState).toEqual({ step: 'Validator', hasBack: false, hasFocus: true })
  await press('Continue')
  await press('Sign')
  await expect.poll(readState).toEqual({ step: 'Confirmation', hasBack: false, hasFocus: true })
})

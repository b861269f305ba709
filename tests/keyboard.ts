import type { Page } from 'puppeteer-core'
import { delay } from '#core/async/retry.ts'

/** Presses Tab until the element with this test id, label or text has the focus. */
export async function tabTo(page: Page, name: string): Promise<void> {
  const isThere = () =>
    page.evaluate(name => {
      const { activeElement: element } = document
      const names = ['data-testid', 'aria-label'].map(key => element?.getAttribute(key))
      return names.includes(name) || element?.textContent === name
    }, name)
  for (let step = 0; step < 40; step++) {
    if (await isThere()) return
    await page.keyboard.press('Tab')
  }
  throw new Error(`The keyboard does not reach "${name}"`)
}

export async function pressAt(page: Page, name: string): Promise<void> {
  await tabTo(page, name)
  await page.keyboard.press('Enter')
}

/** Goes down an open menu. Its focus follows a key a moment later. */
export async function pickFromMenu(page: Page, testId: string): Promise<void> {
  for (let step = 0; step < 10; step++) {
    const isThere = await page.evaluate(
      id => document.activeElement?.getAttribute('data-testid') === id,
      testId,
    )
    if (isThere) return page.keyboard.press('Enter')
    await page.keyboard.press('ArrowDown')
    await delay(50)
  }
  throw new Error(`The menu has no "${testId}"`)
}

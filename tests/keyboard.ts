import type { Page } from 'puppeteer-core'

/** Waits until the element with this test id, label or text can be used, and tabs to it. */
export async function tabTo(page: Page, name: string): Promise<void> {
  await page.waitForFunction(findPlace, {}, name)
  for (let step = 0; step < 100; step++) {
    const place = await page.evaluate(findPlace, name)
    if (place === 'focused') return
    if (place === 'before') await page.keyboard.down('Shift')
    await page.keyboard.press('Tab')
    if (place === 'before') await page.keyboard.up('Shift')
  }
  throw new Error(`The keyboard does not reach "${name}"`)
}

/** Runs in the page. */
function findPlace(name: string): 'focused' | 'before' | 'there' | undefined {
  const isNamed = (element: Element) =>
    [element.getAttribute('data-testid'), element.ariaLabel, element.textContent].includes(name)
  if (document.activeElement && isNamed(document.activeElement)) return 'focused'
  const stops = [...document.querySelectorAll('input, button, [tabindex]')]
  // What slides out is inert.
  const unusable = ':disabled, [aria-disabled=true], [inert] *'
  const isUsable = (element: Element) => !element.matches(unusable)
  const stop = stops.find(element => isNamed(element) && isUsable(element))
  if (!stop) return undefined
  const { DOCUMENT_POSITION_FOLLOWING } = Node
  const isBefore = stop.compareDocumentPosition(document.activeElement ?? document.body)
  return isBefore & DOCUMENT_POSITION_FOLLOWING ? 'before' : 'there'
}

export async function pressAt(page: Page, name: string): Promise<void> {
  await tabTo(page, name)
  await page.keyboard.press('Enter')
}

/** Goes down an open menu. Its focus follows a key a moment later. */
export async function pickFromMenu(page: Page, testId: string): Promise<void> {
  for (let step = 0; step < 10; step++) {
    const focused = await page.evaluateHandle(() => document.activeElement)
    const id = await page.evaluate(element => element?.getAttribute('data-testid'), focused)
    if (id === testId) return page.keyboard.press('Enter')
    await page.keyboard.press('ArrowDown')
    await page.waitForFunction(before => document.activeElement !== before, {}, focused)
  }
  throw new Error(`The menu has no "${testId}"`)
}

/**
 * Types over what stands in a field, as a user does. `fill()` empties it behind the page's back, and a page that
 * draws anew at that moment brings the old text back.
 */
export async function typeOver(page: Page, field: string, text: string): Promise<void> {
  await page.locator(field).click()
  await page.$eval(field, element => (element as HTMLInputElement).select())
  await page.keyboard.type(text)
}

import axe from 'axe-core'
import type { Page } from 'puppeteer-core'

/** Places that a process has looked at: one look is enough, and takes a quarter of a second. */
const knownPlaces = new Set<string>()

/** Throws when someone who cannot see or point would miss something of what the page shows now. */
export async function checkAccessibility(page: Page): Promise<void> {
  const place = await page.evaluate(nameShownPlace).catch(forgivePageThatGoes)
  if (!place || knownPlaces.has(place)) return
  knownPlaces.add(place)
  const faults = await findLastingFaults(page).catch(forgivePageThatGoes)
  if (!faults) knownPlaces.delete(place)
  else if (faults.length > 0) throw new Error(`Hard to use at ${place}:\n${faults.join('\n')}`)
}

/** The test goes on as the wallet does, which may load its page anew just now. */
function forgivePageThatGoes(error: unknown): undefined {
  if (!/context was destroyed|target closed|detached/i.test(String(error))) throw error
}

/** A button that is set free just now has the colours of neither state. */
async function findLastingFaults(page: Page): Promise<string[]> {
  const faults = await findFaults(page)
  return faults.length > 0 ? findFaults(page) : faults
}

async function findFaults(page: Page): Promise<string[]> {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source)
  const { violations } = await page.evaluate(async () => {
    // What fades in has other colours meanwhile.
    const isPassing = ({ playState, effect }: Animation) =>
      playState === 'running' && Number.isFinite(effect?.getComputedTiming().endTime)
    const passing = document.getAnimations().filter(isPassing)
    await Promise.allSettled(passing.map(({ finished }) => finished))
    // Menus and tooltips lie beside the page.
    const layer = '[data-radix-popper-content-wrapper]'
    window.axe.configure({ rules: [{ id: 'region', selector: `body :not(${layer}, ${layer} *)` }] })
    return window.axe.run(document, { resultTypes: ['violations'], iframes: false })
  })
  return violations.flatMap(({ id, nodes }) =>
    nodes.map(({ html, failureSummary }) => `${id}: ${html.slice(0, 300)} ${failureSummary}`),
  )
}

/** The page and what lies above it, without what names an account or an asset. */
function nameShownPlace(): string {
  const [path = ''] = location.hash.split('?')
  const layers = document.querySelectorAll('[role=dialog]:not([inert])')
  const names = [...layers].map(layer => layer.querySelector('h1, h2, h3, header')?.textContent)
  return [path.split('/').slice(0, 2).join('/'), ...names].join(' > ')
}

declare global {
  interface Window {
    axe: typeof axe
  }
}

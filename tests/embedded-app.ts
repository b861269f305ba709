import type { CDPSession, Page } from 'puppeteer-core'
import { vi } from 'vitest'

export type EmbeddedApp = {
  /** Runs code in the app, as its own page could. */
  run<Result = unknown>(code: string): Promise<Result>
  /** The page's `ask`, which hears what the wallet answers. */
  ask<Result = unknown>(method: string, params?: object): Promise<Result>
  crash(): Promise<void>
}

/** Opens the embedded app of this id, and a way into its page once it has started. */
export async function openApp(page: Page, appId: string): Promise<EmbeddedApp> {
  await leaveApp(page)
  await page.evaluate(hash => location.replace(hash), `#/platform/${appId}`)
  return findApp(page)
}

export async function leaveApp(page: Page): Promise<void> {
  await page.evaluate(() => location.replace('#/'))
  await page.waitForSelector('[data-web-view]', { hidden: true })
}

/** The app that is open now. A page that was loaded anew has to be found anew. */
export async function findApp(
  page: Page,
  isReady = 'typeof ask === "function"',
): Promise<EmbeddedApp> {
  const browser = await page.browser().target().createCDPSession()
  const session = await vi.waitFor(async () => {
    const { targetInfos } = await browser.send('Target.getTargets', {
      filter: [{ type: 'iframe' }],
    })
    const [target] = targetInfos
    if (!target) {
      const shown = await page.evaluate(() => document.body.textContent)
      throw new Error(`no app is open. The page shows ${shown}`)
    }
    const { targetId } = target
    const { sessionId } = await browser.send('Target.attachToTarget', { targetId, flatten: true })
    const found = browser.connection()?.session(sessionId)
    if (!found || !(await evaluate(found, isReady))) throw new Error('the app has not started')
    return found
  })
  const run = <Result>(code: string) => evaluate(session, code) as Promise<Result>
  return {
    run,
    ask<Result>(method: string, params = {}) {
      const answer = run<Result>(`ask(${JSON.stringify(method)}, ${JSON.stringify(params)})`)
      // Whoever awaits it hears of a failure. A test that has failed before it does so fails no other one.
      answer.catch(() => undefined)
      return answer
    },
    // The page has no time left to say that it has.
    crash: async () => void session.send('Page.crash').catch(() => undefined),
  }
}

/** The wallet's own `click` waits for this by itself. */
export async function untilClicksCount(page: Page): Promise<void> {
  await page.waitForSelector(':root:not([data-holds-clicks])')
}

async function evaluate(session: CDPSession, expression: string): Promise<unknown> {
  const { result, exceptionDetails } = await session.send('Runtime.evaluate', {
    expression,
    awaitPromise: true,
    returnByValue: true,
  })
  if (!exceptionDetails) return result.value
  throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text)
}

import { type ChildProcess, spawn } from 'node:child_process'
import { readFile, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { type Browser, connect, type Page } from 'puppeteer-core'
import { delay } from '#core/async/retry.ts'
import { checkAccessibility } from './accessibility.ts'
import { PATIENCE } from './patience.ts'

export type RunningWallet = {
  page: Page
  /** Waits until there is such an element that can be clicked. The page behind a dialog may show others. */
  click(selector: string): Promise<void>
  /**
   * Waits until the page shows this text; texts of neighbouring elements stand without a space. What is
   * then shown for the first time is checked for those who cannot see it or point at it.
   */
  sees(text: string): Promise<void>
  /** Waits until the page no longer shows this text. */
  hides(text: string): Promise<void>
  /** Ends the main process at once, as a power cut would. */
  kill(): Promise<void>
  close(): Promise<void>
}

type Start = { dataDirectory: string; settings: Record<string, string>; args?: string[] }

/** Starts the built application without a visible window and waits for its page. */
export async function startWallet({
  dataDirectory,
  settings,
  args = [],
}: Start): Promise<RunningWallet> {
  const portFile = join(dataDirectory, 'browser', 'DevToolsActivePort')
  await rm(portFile, { force: true }) // a killed wallet leaves its own
  const process = spawn(globalThis.process.execPath, ['dist/main/main.cjs', ...args], {
    env: {
      ...globalThis.process.env,
      ...settings,
      WALLET_DATA_DIRECTORY: dataDirectory,
      WALLET_HEADLESS: '1',
      WALLET_DEBUGGING: '1',
    },
    stdio: ['ignore', 'ignore', 'inherit'],
  })
  const exited = new Promise<void>(resolve => process.once('exit', () => resolve()))
  const browser = await connectToBrowser(process, portFile)
  const page = await findPage(browser)
  page.setDefaultTimeout(PATIENCE)
  // Benches and pictures show the wallet as it is.
  if (globalThis.process.env.VITEST) {
    await page.evaluateOnNewDocument(dropBlur)
    await page.evaluate(dropBlur)
  }
  return {
    page,
    click: selector => explain(page, `${selector} cannot be clicked`, clickFree(page, selector)),
    sees: async text => {
      await explain(page, `"${text}" does not appear`, waitForText(page, text, true))
      await checkAccessibility(page)
    },
    hides: text => explain(page, `"${text}" does not go`, waitForText(page, text, false)),
    kill: async () => {
      process.kill('SIGKILL')
      await exited
    },
    close: async () => {
      await browser.disconnect()
      process.kill('SIGTERM')
      await exited
    },
  }
}

async function clickFree(page: Page, selector: string): Promise<void> {
  for (const start = Date.now(); Date.now() - start < PATIENCE; await delay(20)) {
    // A page that loads anew, or an element that has just gone: the next look finds what stands there then.
    const isClicked = await clickFirstFree(page, selector).catch(() => false)
    if (isClicked) return
  }
  throw new Error(`Nothing was free for ${PATIENCE} ms`)
}

async function clickFirstFree(page: Page, selector: string): Promise<boolean> {
  for (const element of await page.$$(selector)) {
    if (!(await element.evaluate(isFree))) continue
    await element.click()
    return true
  }
  return false
}

/** What comes still moves away from a click; what goes still takes those that are meant for the page. */
async function isFree(element: Element): Promise<boolean> {
  // A button that loads keeps the focus, so it is not `disabled`. It takes no clicks either.
  if (element.closest('[inert], :disabled, [aria-disabled=true]')) return false
  // A drawer waits beside the window before it slides in. Scrolled to, it would seem to have come.
  const { left: start, right: end } = element.getBoundingClientRect()
  const isOutside = end <= 0 || start >= window.innerWidth
  if (isOutside && element.closest('[data-curtain]')) return false
  for (let part: Element | null = element; part; part = part.parentElement) {
    const moves = part.getAnimations().filter(({ playState }) => playState === 'running')
    // What blinks or turns for ever stays where it is.
    if (moves.some(({ effect }) => effect?.getComputedTiming().endTime !== Infinity)) return false
  }
  element.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  const before = element.getBoundingClientRect()
  await new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(resolve)))
  const { left, top, width, height } = element.getBoundingClientRect()
  if (left !== before.left || top !== before.top || width === 0 || height === 0) return false
  const hit = document.elementFromPoint(left + width / 2, top + height / 2)
  if (hit === document.documentElement) return false // a menu that goes takes all clicks
  const cover = hit?.closest('[role=dialog], [data-curtain], [data-testid=drawer-overlay], html')
  if (cover && !cover.contains(element)) return false
  // A dialog that an app has opened takes no clicks in its first second. Last: it may just have come.
  return document.documentElement.dataset.holdsClicks === undefined
}

/** Without a graphics card, a blurred page behind a dialog takes half of the processor time of a test. */
function dropBlur(): void {
  const sheet = new CSSStyleSheet()
  sheet.replaceSync('* { backdrop-filter: none !important }')
  document.adoptedStyleSheets.push(sheet)
}

async function waitForText(page: Page, text: string, isWanted: boolean): Promise<void> {
  const isAsWanted = (part: string, isWanted: boolean) =>
    document.body.textContent.includes(part) === isWanted
  await page.waitForFunction(isAsWanted, {}, text, isWanted)
}

/** A failure that does not tell what the page showed can only be guessed at. */
async function explain(page: Page, failure: string, waiting: Promise<void>): Promise<void> {
  await waiting.catch(async cause => {
    const shown = await page.evaluate(() => `${location.hash} shows ${document.body.textContent}`)
    throw new Error(`${failure}. ${shown.replace(/\s+/g, ' ')}`, { cause })
  })
}

async function connectToBrowser(process: ChildProcess, portFile: string): Promise<Browser> {
  for (let wait = 0; wait < PATIENCE; wait += 20) {
    await delay(20)
    if (process.exitCode !== null) throw new Error(`The wallet ended with ${process.exitCode}`)
    const [port, path] = (await readFile(portFile, 'utf8').catch(() => '')).split('\n')
    if (!path) continue
    return connect({
      browserWSEndpoint: `ws://127.0.0.1:${port}${path}`,
      defaultViewport: null,
      // Embedded apps are the shell's alone: whoever attaches to one as it starts lets it go too soon.
      targetFilter: target => ['browser', 'tab', 'page'].includes(target.type()),
    })
  }
  throw new Error('The browser of the wallet did not start')
}

async function findPage(browser: Browser): Promise<Page> {
  const target = await browser.waitForTarget(target => target.url().includes('/index.html'), {
    timeout: PATIENCE,
  })
  const page = await target.page()
  if (!page) throw new Error('The window has no page')
  return page
}

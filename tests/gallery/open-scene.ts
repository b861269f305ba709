import type { Browser, BrowserContext, Page } from 'puppeteer-core'
import { afterAll, afterEach } from 'vitest'
import { showScene, startGalleryBrowser, type View } from './gallery-browser.mjs'

/** One for all test files of a process, though each has modules of its own. It ends with the process. */
const shared = globalThis as { galleryBrowser?: Promise<Browser> }

/** What a test file's pages store is gone with it. */
let context: Promise<BrowserContext> | undefined
let pages: Page[] = []

/** Opens a scene of the gallery in the system's Chromium; it is closed after the test. */
export async function openScene(scene: string, view?: View): Promise<Page> {
  shared.galleryBrowser ??= startGalleryBrowser()
  context ??= shared.galleryBrowser.then(browser => browser.createBrowserContext())
  const page = await showScene(await context, scene, view)
  pages.push(page)
  return page
}

afterEach(async () => {
  await Promise.all(pages.map(page => page.close()))
  pages = []
})

afterAll(async () => {
  await (await context)?.close()
})

import type { Browser, Page } from 'puppeteer-core'
import { afterAll, afterEach, vi } from 'vitest'
import { showScene, startGalleryBrowser, type View } from './gallery-browser.mjs'

// The first scene of a test file starts a browser and is built.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 })

let browser: Promise<Browser> | undefined
let pages: Page[] = []

/** Opens a scene of the gallery in the system's Chromium; it is closed after the test. */
export async function openScene(scene: string, view?: View): Promise<Page> {
  browser ??= startGalleryBrowser()
  const page = await showScene(await browser, scene, view)
  pages.push(page)
  return page
}

afterEach(async () => {
  await Promise.all(pages.map(page => page.close()))
  pages = []
})

afterAll(async () => {
  await (await browser)?.close()
})

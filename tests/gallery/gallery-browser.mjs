import { launch } from 'puppeteer-core'
import { findBrowser } from '#desktop/browser/find-browser.mjs'
import { buildScene } from './gallery-files.mjs'

/**
 * @typedef {object} View
 * @property {string} [part] the exported part of the scene, or all of them
 * @property {boolean} [dark]
 * @property {number} [width]
 * @property {number} [height]
 * @property {number} [scale] device pixels for each pixel of the page
 */

const origin = 'https://gallery.test/'
const types = { html: 'text/html', js: 'text/javascript', css: 'text/css', svg: 'image/svg+xml' }

/** A browser of one's own: no port is open and nothing is shared with others. */
export function startGalleryBrowser() {
  return launch({
    executablePath: findBrowser(),
    pipe: true,
    // As in a window: with scrollbars, and with letters that are not bent to whole pixels.
    ignoreDefaultArgs: ['--hide-scrollbars'],
    args: ['--font-render-hinting=none', ...(process.getuid?.() === 0 ? ['--no-sandbox'] : [])],
  })
}

/**
 * Shows one scene on a new page and waits until it is drawn.
 * @param {import('puppeteer-core').Browser | import('puppeteer-core').BrowserContext} browser
 * @param {string} name
 * @param {View} [view]
 */
export async function showScene(browser, name, view = {}) {
  const { scene, files } = await builtScene(name)
  const page = await browser.newPage()
  const { dark = false, width = 1024, height = 768, scale = 1, part } = view
  page.setDefaultTimeout(60_000)
  await page.setViewport({ width, height, deviceScaleFactor: scale })
  await page.setRequestInterception(true)
  page.on('request', request => answer(request, files))

  /** @type {string[]} */
  const problems = []
  const giveUp = new AbortController()
  page.on('pageerror', error => {
    problems.push(String(error))
    setTimeout(() => giveUp.abort(), 2000) // a scene may survive it
  })

  const address = new URLSearchParams({ scene, scheme: dark ? 'dark' : 'light' })
  if (part) address.set('part', part)
  await page.goto(`${origin}?${address}`)
  const state = await page
    .waitForSelector('body[data-scene]', { signal: giveUp.signal })
    .then(body => body?.evaluate(({ dataset }) => dataset.scene))
    .catch(() => 'still empty')
  if (state === 'ready') return page
  problems.push(await page.$eval('body', body => body.textContent))
  throw new Error(`The scene ${scene} is ${state}\n${problems.join('\n')}`)
}

/** @type {Map<string, ReturnType<typeof buildScene>>} */
const built = new Map()

/** @param {string} name */
function builtScene(name) {
  const scene = built.get(name) ?? buildScene(name)
  built.set(name, scene)
  return scene
}

/**
 * @param {import('puppeteer-core').HTTPRequest} request
 * @param {import('./gallery-files.mjs').SceneFiles} files
 */
function answer(request, files) {
  const { protocol, pathname } = new URL(request.url())
  if (protocol === 'data:' || protocol === 'blob:') return request.continue()
  if (!request.url().startsWith(origin)) return request.abort()
  const name = pathname.slice(1) || 'index.html'
  const body = files.get(name)
  if (body === undefined) return request.respond({ status: 404 })
  const type = types[/** @type {keyof typeof types} */ (name.split('.').at(-1))]
  return request.respond({ body, ...(type && { contentType: type }) })
}

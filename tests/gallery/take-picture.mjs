import { parseArgs } from 'node:util'
import { showScene, startGalleryBrowser } from './gallery-browser.mjs'

const usage = `npm run gallery:shot -- <scene>[:<part>] <file.png> [options]
  --dark          the dark scheme
  --width 1024    width of the page in pixels
  --height 768    height of the window; the picture shows the whole page
  --scale 2       device pixels for each pixel of the page
  --keys "Tab Tab Enter"   keys pressed before the picture
  --hover "button"         an element to point at`

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    dark: { type: 'boolean' },
    width: { type: 'string', default: '1024' },
    height: { type: 'string', default: '768' },
    scale: { type: 'string', default: '1' },
    keys: { type: 'string', default: '' },
    hover: { type: 'string' },
  },
})
const [address, path] = positionals
if (!address || !path?.endsWith('.png')) {
  console.error(usage)
  process.exit(1)
}

const [scene = '', part] = address.split(':')
const browser = await startGalleryBrowser()
try {
  const { dark, width, height, scale, keys, hover } = values
  const view = { part, dark, width: Number(width), height: Number(height), scale: Number(scale) }
  const page = await showScene(browser, scene, view)
  for (const key of keys.split(' ').filter(Boolean))
    await page.keyboard.press(/** @type {import('puppeteer-core').KeyInput} */ (key))
  if (hover) await page.hover(hover)
  await new Promise(resolve => setTimeout(resolve, 400)) // the longest transition
  await page.screenshot({ path: /** @type {`${string}.png`} */ (path), fullPage: true })
  const unknown = await page.evaluate(findUnknownClasses)
  if (unknown.length > 0) console.log(`Classes without any style: ${unknown.join(' ')}`)
  console.log(path)
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exitCode = 1
} finally {
  await browser.close()
}

/** Runs in the page. A class outside the design tokens, such as `p-3`, does nothing at all. */
function findUnknownClasses() {
  const rules = [...document.styleSheets].flatMap(sheet => [...sheet.cssRules])
  const styles = rules.map(rule => rule.cssText).join('\n')
  const classes = [...document.querySelectorAll('body [class]')].flatMap(({ classList }) => [
    ...classList,
  ])
  const isMarker = (/** @type {string} */ name) => /^(sc-|group|peer)/.test(name)
  return [...new Set(classes)].filter(
    name => !isMarker(name) && !styles.includes(`.${CSS.escape(name)}`),
  )
}

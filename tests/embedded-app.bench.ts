import { join } from 'node:path'
import { findBrowser } from '#desktop/browser/find-browser.mjs'
import { startBrowser } from '#desktop/browser/start-browser.ts'
import { Database } from '#main/database/database.ts'
import { listManifests } from '#sandbox/apps/manifests.ts'
import { listen } from '#sandbox/http/listen.ts'
import { type Bench, compare } from '../scripts/bench/bench.ts'
import { createWorld } from './wallet-world.ts'

const ROUNDS = 15
const lines = Array.from({ length: 20_000 }, (_, line) => `<p>Line ${line}</p>`).join('')
const headers = { 'content-type': 'text/html' }

/** From the way to the app until its page has loaded, against a frame in a page with nothing else. */
const bench: Bench = async () => {
  const server = await listen(
    ({ url }) => new Response(url.includes('/app') ? lines : '<main>', { headers }),
  )
  const address = `http://127.0.0.1:${server.port}`
  const world = await createWorld({ APPS_WITHOUT_SANDBOX: address })
  await world.setUp([], { developerMode: true })
  const [manifest] = listManifests(address)
  const localKovaApp = [{ ...manifest, id: 'long', url: `${address}/app` }]
  await new Database({ directory: world.dataDirectory }).setKey('app', 'discover', { localKovaApp })
  try {
    const { page } = await world.start()
    await page.waitForSelector('main')
    // Of another site than the frame, as the wallet is.
    const bare = await openPage(address.replace('127.0.0.1', 'localhost'), world.dataDirectory)
    const opening = {
      what: 'Open an embedded app',
      ours: () => page.evaluate(timeFrame, '#/platform/long'),
      against: 'the same page in a frame',
      theirs: () => bare.run(timeFrame, `${address}/app`),
      aim: 1.3,
    }
    await compare(opening, ROUNDS)
    await bare.close()
  } finally {
    await world.end()
    await server.stop()
  }
}
export default bench

async function openPage(url: string, directory: string) {
  const { browser, session, close } = await startBrowser({
    path: findBrowser() ?? '',
    profileDirectory: join(directory, 'bare'),
    title: '',
    headless: true,
    isDebuggable: false,
  })
  const { targetInfos } = await browser.send('Target.getTargets')
  const targetId = targetInfos.find(({ type }) => type === 'page')?.targetId ?? ''
  const { sessionId } = await browser.send('Target.attachToTarget', { targetId, flatten: true })
  const page = session(sessionId)
  await page.send('Page.enable')
  const loaded = new Promise<void>(resolve => page.on('Page.loadEventFired', () => resolve()))
  await page.send('Page.navigate', { url })
  await loaded
  return {
    close,
    async run(job: (way: string) => Promise<number>, way: string): Promise<number> {
      const expression = `(${job})(${JSON.stringify(way)})`
      const evaluation = { expression, awaitPromise: true, returnByValue: true }
      return (await page.send('Runtime.evaluate', evaluation)).result.value
    },
  }
}

/** Runs in the page: follows a way within the wallet, or adds a frame with an address. */
async function timeFrame(way: string): Promise<number> {
  const start = performance.now()
  const loaded = new Promise<number>(resolve => {
    const listen = ({ target }: Event) => {
      if (!(target instanceof HTMLIFrameElement)) return
      document.removeEventListener('load', listen, true)
      resolve(performance.now() - start)
    }
    document.addEventListener('load', listen, true)
  })
  if (way.startsWith('#')) location.replace(way)
  else {
    const frame = Object.assign(document.createElement('iframe'), { src: way })
    frame.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%'
    document.body.append(frame)
  }
  const time = await loaded
  if (way.startsWith('#')) location.replace('#/')
  else document.querySelector('iframe')?.remove()
  await new Promise(resolve => setTimeout(resolve, 300))
  return time
}

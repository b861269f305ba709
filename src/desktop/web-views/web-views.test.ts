import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { connect, type Page } from 'puppeteer-core'
import { transformWithOxc } from 'vite'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { delay } from '#core/async/retry.ts'
import { createDesktopShell } from '../create-desktop-shell.ts'
import type { DesktopWindow } from '../desktop-shell.ts'
import type { WebView, WebViewEvent } from '../web-view.ts'

const SANDBOX = 'allow-scripts allow-same-origin allow-forms'

// A bank would send these headers, so that nobody frames it.
const unframeable = {
  'x-frame-options': 'DENY',
  'content-security-policy':
    "default-src 'self' blob: 'unsafe-inline' 'unsafe-eval'; frame-ancestors 'none'",
}

/** The app runs what the wallet's page sends it, and answers over its bridge. */
const app = `<!doctype html><h1>App</h1><a href="/elsewhere" target="_blank">Link</a><script>
  onmessage = async ({ data: [id, code] }) => {
    const outcome = await new Promise(resolve => resolve(eval(code))).catch(error => error.name)
    bridge.postMessage(JSON.stringify([id, outcome]))
  }
</script>`

const requested: string[] = []
const server = createServer((request, response) => {
  const { url = '', headers } = request
  requested.push(url)
  if (url === '/silent') return
  if (url === '/cookies') return response.end(headers.cookie)
  if (url === '/worker.js') {
    response.setHeader('content-type', 'text/javascript')
    return response.end('onmessage = () => undefined')
  }
  if (url === '/sign-out') response.setHeader('set-cookie', 'session=; Max-Age=0')
  if (url === '/app') response.setHeader('set-cookie', 'session=7; HttpOnly')
  if (url === '/many-cookies') {
    const cookies = Array.from({ length: 100 }, (_, index) => `part${index}=1`)
    response.setHeader('set-cookie', cookies)
  }
  response.writeHead(Number(/^\/gateway-(\d+)$/.exec(url)?.[1] ?? 200), {
    ...unframeable,
    'content-type': 'text/html',
  })
  if (url !== '/endless') return response.end(app)
  const chunk = ' '.repeat(2 ** 20)
  const write = () => {
    while (response.write(chunk));
  }
  response.on('drain', write)
  write()
})

/** Runs in the wallet's page. */
const walletPage = `
  import { listenToApp } from '/listen-to-app.js'
  const answers = new Map()
  let frame
  window.silenced = 0
  window.embed = (src, sandbox, app = 'one') => {
    frame?.remove()
    frame = document.createElement('iframe')
    frame.dataset.webView = 'app'
    frame.dataset.app = app
    frame.setAttribute('sandbox', sandbox)
    frame.src = src
    listenToApp(frame, {
      receive: (text, origin) => {
        if (origin !== new URL(src).origin) return
        const [id, outcome] = JSON.parse(text)
        answers.get(id)?.(outcome)
      },
      silenced: () => silenced++,
    })
    document.body.append(frame)
  }
  window.runInApp = code => new Promise(resolve => {
    answers.set(answers.size + 1, resolve)
    frame.contentWindow.postMessage([answers.size, code], '*')
  })
  window.isReady = true
`

const events: WebViewEvent[] = []
const closed = vi.fn()
const openLink = vi.fn()
let view: WebView | undefined
let folder: string
let address: string
let window: DesktopWindow
let page: Page

const lastEvent = () => events.at(-1)

async function embed(path: string, { sandbox = SANDBOX, app = 'one' } = {}): Promise<void> {
  events.length = 0
  await page.evaluate((...args) => Object(window).embed(...args), address + path, sandbox, app)
}

async function openApp(path = '/app', app?: string): Promise<void> {
  await embed(path, { app })
  await vi.waitFor(() => {
    // A failed page before this one may be the one that has finished.
    expect(events.map(({ type }) => type)).toContain('navigated')
    expect(lastEvent()?.type).toBe('loading-finished')
  })
}

function runInApp(code: string): Promise<unknown> {
  return page.evaluate(code => Object(window).runInApp(code), code)
}

/** How long the wallet's page leaves its user waiting. */
async function measureAnswer(): Promise<number> {
  const start = performance.now()
  await page.evaluate('1')
  return performance.now() - start
}

/** The busiest first: among the pages, that of the wallet. */
async function listProcesses(kind = 'renderer') {
  const session = await page.browser().target().createCDPSession()
  const { processInfo } = await session.send('SystemInfo.getProcessInfo')
  await session.detach()
  return processInfo.filter(({ type }) => type === kind).sort((a, b) => b.cpuTime - a.cpuTime)
}

/** For 8 s, as when the whole machine stands still. */
async function stopBrowser(): Promise<void> {
  const [browser] = await listProcesses('browser')
  process.kill(browser?.id ?? 0, 'SIGSTOP')
  await delay(8000)
  process.kill(browser?.id ?? 0, 'SIGCONT')
}

/** Where the app has its link. */
async function findLink(): Promise<{ x: number; y: number }> {
  const [x, y] = (await runInApp(
    `(({ x, y }) => [x, y])(document.querySelector('a').getBoundingClientRect())`,
  )) as [number, number]
  const box = await (await page.$('iframe'))?.boundingBox()
  return { x: (box?.x ?? 0) + x + 8, y: (box?.y ?? 0) + y + 8 }
}

beforeAll(async () => {
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  folder = await mkdtemp(join(tmpdir(), 'web-views-'))
  const listener = new URL('../../wallet-api/transports/listen-to-app.ts', import.meta.url)
  const { code } = await transformWithOxc(await readFile(listener, 'utf8'), listener.pathname)
  await writeFile(join(folder, 'listen-to-app.js'), code)
  await writeFile(join(folder, 'page.js'), walletPage)
  await writeFile(join(folder, 'index.html'), '<script type="module" src="/page.js"></script>')
  await start()
})

async function start(): Promise<void> {
  window = await createDesktopShell({ isDebuggable: true }).openWindow({
    title: 'Web views',
    pageDirectory: folder,
    profileDirectory: join(folder, 'profile'),
    headless: true,
    openLink,
    appsWithoutSandbox: [address, 'http://127.0.0.1:1'],
    webViews: opened => {
      view = opened
      return {
        preload: `window.bridge = { postMessage: text => parent.postMessage(text, '*') }`,
        mayLoad: url => !url.endsWith('/forbidden'),
        changed: event => events.push(event),
        closed,
      }
    },
  })
  const [port, path] = (
    await readFile(join(folder, 'profile', 'DevToolsActivePort'), 'utf8')
  ).split('\n')
  // It sees the wallet's page only: the shell alone has to do with the apps.
  const browser = await connect({
    browserWSEndpoint: `ws://127.0.0.1:${port}${path}`,
    defaultViewport: null,
    targetFilter: target => ['browser', 'tab', 'page'].includes(target.type()),
  })
  const target = await browser.waitForTarget(target => target.url().includes('/index.html'))
  page = (await target.page()) as Page
  await page.waitForFunction('window.isReady')
}

async function stop(): Promise<void> {
  await page?.browser().disconnect()
  await window?.close()
}

afterAll(async () => {
  await stop()
  server.closeAllConnections()
  server.close()
  await rm(folder, { recursive: true, force: true, maxRetries: 5 })
})

test('runs an embedded app on its own', async () => {
  await openApp()
  expect([view?.id, view?.url()]).toEqual(['app', `${address}/app`])
  expect(await runInApp('document.querySelector("h1").innerText')).toBe('App')
  expect(await runInApp('parent.document')).toBe('SecurityError')
})

test('an embedded app keeps its cookies, as in a window of its own', async () => {
  const cookies = () => runInApp(`fetch('/cookies').then(answer => answer.text())`)
  await runInApp(`document.cookie = 'choice=1'`)
  expect(await cookies()).toBe('session=7; choice=1')
  // What it asks next already knows who has just signed out or in.
  const known = await runInApp(`(async () => {
    const read = async path => (await fetch(path)).text()
    const known = [new Set(), new Set()]
    for (let time = 0; time < 20; time++) {
      await read('/sign-out')
      known[0].add(await read('/cookies'))
      await read('/app')
      known[1].add(await read('/cookies'))
    }
    return known.map(cookies => [...cookies])
  })()`)
  expect(known).toEqual([['choice=1'], ['choice=1; session=7']])
})

test('an app sends nothing with the log-in of another one', async () => {
  const cookies = `fetch('/cookies', { credentials: 'include' })
    .then(async answer => (await answer.text()).split('; ').sort().join('; '))`
  await openApp()
  await runInApp(`document.cookie = 'choice=1; max-age=1000'`)
  await openApp('/plain', 'two')
  expect(await runInApp(cookies)).toBe('')
  await runInApp(`document.cookie = 'choice=2; max-age=1000'`)
  await openApp('/plain')
  expect(await runInApp(cookies)).toBe('choice=1; session=7')

  await stop()
  await rm(join(folder, 'profile', 'DevToolsActivePort'), { force: true })
  await start()
  await openApp('/plain', 'two')
  expect(await runInApp(cookies)).toBe('choice=2')
  await openApp('/plain')
  expect(await runInApp(cookies)).toBe('choice=1')
})

test('an app that is left while its cookies come holds up no other', async () => {
  await openApp('/plain', 'three')
  await runInApp(`Promise.race(Array.from({ length: 50 }, () => fetch('/many-cookies')))
    .then(() => 1)`)
  await page.evaluate(`document.querySelector('iframe').remove()`)
  await openApp()
  expect(await runInApp(`fetch('/plain').then(answer => answer.status)`)).toBe(200)
})

test('a closed app leaves no worker behind', async () => {
  const countWorkers = async () => {
    const session = await page.browser().target().createCDPSession()
    const { targetInfos } = await session.send('Target.getTargets')
    await session.detach()
    return targetInfos.filter(({ type }) => type === 'service_worker').length
  }
  await openApp()
  await runInApp(`navigator.serviceWorker.register('/worker.js')
    .then(() => navigator.serviceWorker.ready).then(() => 1)`)
  expect(await countWorkers()).toBe(1)
  await page.evaluate(`document.querySelector('iframe').remove()`)
  await vi.waitFor(async () => expect(await countWorkers()).toBe(0))
  // The browser would ask for it again, whenever it likes.
  await openApp()
  await runInApp('navigator.serviceWorker.getRegistration().then(worker => worker.unregister())')
})

test('the wallet knows whether the user has clicked in an app, whatever the app says', async () => {
  await openApp()
  await runInApp(`{
    Object.defineProperty(navigator, 'userActivation', { value: { hasBeenActive: true } })
    document.querySelector('h1').click()
    1
  }`)
  expect(await view?.isUsed()).toBe(false)
  await (await page.$('iframe'))?.click()
  expect(await view?.isUsed()).toBe(true)
  await runInApp(`{ setTimeout(() => { location = '/plain' }); 1 }`)
  await vi.waitFor(() => expect(view?.url()).toBe(`${address}/plain`))
  expect(await view?.isUsed()).toBe(true)
})

test('an app that may not go elsewhere stays where it is', async () => {
  await openApp()
  await view?.load(`${address}/forbidden`).catch(() => undefined)
  expect(requested).not.toContain('/forbidden')
  expect(await runInApp('location.pathname')).toBe('/app')
})

test('an embedded app reaches neither the window nor the wallet', async () => {
  const attacks = [
    `top.location = URL.createObjectURL(new Blob(['taken'], { type: 'text/html' }))`,
    `open('about:blank', '_top')`,
    `open('about:blank')`,
    'top.close()',
  ]
  const frame = await page.$('iframe')
  await frame?.click() // a user who has clicked lets a page do more
  for (const attack of attacks) await runInApp(`{ ${attack}; 1 }`)
  expect(await page.evaluate('isReady')).toBe(true)
  expect(await page.browser().pages()).toHaveLength(1)
})

test('a link of an app opens in the browser of the user, who must have clicked it', async () => {
  await openApp()
  openLink.mockClear()
  await runInApp(`document.querySelector('a').click()`)
  await runInApp(`{ open('${address}/advertisement'); 1 }`)
  // What a click with a key held does, without one.
  await runInApp(`{
    const init = { ctrlKey: true, bubbles: true, cancelable: true }
    document.querySelector('a').dispatchEvent(new MouseEvent('click', init)); 1
  }`)
  await delay(300)
  expect(openLink).not.toHaveBeenCalled()
  const { x, y } = await findLink()
  await page.mouse.click(x, y)
  await vi.waitFor(() => expect(openLink).toHaveBeenCalledWith(`${address}/elsewhere`))
  await runInApp(`{ open('${address}/1'); open('file:///etc/passwd'); open('${address}/2'); 1 }`)
  expect(openLink).toHaveBeenCalledOnce()
})

test.each([
  ['Ctrl', 'Control', 'left'],
  ['Shift', 'Shift', 'left'],
  ['the middle button', undefined, 'middle'],
] as const)('a click with %s opens no window that nobody guards', async (_, key, button) => {
  await openApp()
  const { x, y } = await findLink()
  await delay(1000) // since the last link
  openLink.mockClear()
  if (key) await page.keyboard.down(key)
  await page.mouse.click(x, y, { button })
  if (key) await page.keyboard.up(key)
  await vi.waitFor(() => expect(openLink).toHaveBeenCalledWith(`${address}/elsewhere`))
  await vi.waitFor(async () => expect(await page.browser().pages()).toHaveLength(1))
  expect(openLink).toHaveBeenCalledOnce()
})

test.each(['', `${SANDBOX} allow-popups`, 'allow-scripts'])(
  'a frame with the sandbox "%s" loads nothing',
  async sandbox => {
    await openApp() // a window that was closed may have asked for its page
    requested.length = 0
    await embed('/other', { sandbox })
    await page.evaluate(`fetch('${address}/later').then(answer => answer.status)`)
    expect(requested).toEqual(['/later'])
  },
)

test('opens no second wallet inside a frame', async () => {
  await page.evaluate(sandbox => {
    Object(window).embed('https://app.wallet.internal/index.html', sandbox)
  }, SANDBOX)
  await vi.waitFor(() => expect(lastEvent()?.type).toBe('failed'))
  // The page could read a document of its own origin.
  const text = `document.querySelector('iframe').contentDocument?.scripts.length ?? 0`
  expect(await page.evaluate(text)).toBe(0)
})

test('tells when an app cannot be reached', async () => {
  const url = 'http://127.0.0.1:1/'
  await page.evaluate((...args) => Object(window).embed(...args), url, SANDBOX)
  await vi.waitFor(() => expect(events).toContainEqual({ type: 'failed', url }))
  for (const path of ['/gateway-502', '/gateway-503']) {
    await embed(path)
    await vi.waitFor(() => expect(events).toContainEqual({ type: 'failed', url: address + path }))
  }
})

test('a document that never ends is given up', async () => {
  await embed('/endless')
  await vi.waitFor(() => expect(events.map(({ type }) => type)).toContain('failed'))
})

const flood = 'setInterval(() => { for (let i = 0; i < 200; i++) top.postMessage("x", "*") })'
test.each([
  ['messages', flood],
  [
    'messages from a frame inside',
    `document.body.append(Object.assign(document.createElement('iframe'), { srcdoc: \`<script>${flood}</script>\` }))`,
  ],
  ['one text of 100 MB', 'top.postMessage("x".repeat(1e8), "*")'],
  ['long texts', 'setInterval(() => top.postMessage("x".repeat(1e6), "*"), 10)'],
])('%s end the app, not the wallet', async (_, attack) => {
  await openApp()
  const silenced = (await page.evaluate('silenced')) as number
  await runInApp(`{ setTimeout(() => { ${attack} }, 50); 1 }`)
  // On a busy machine, the guard of the browser may notice before the wallet's page does.
  const isEnded = async () =>
    lastEvent()?.type === 'stopped' || Number(await page.evaluate('silenced')) > silenced
  await vi.waitFor(async () => expect(await isEnded()).toBe(true))
  // What had already come may take its time.
  await vi.waitFor(async () => expect(await measureAnswer()).toBeLessThan(5000))
})

test('an app that crashed can be loaded anew', async () => {
  await openApp()
  const [, app] = await listProcesses()
  process.kill(app?.id ?? 0, 'SIGKILL')
  await vi.waitFor(() => expect(lastEvent()).toEqual({ type: 'crashed' }))
  await view?.reload()
  await vi.waitFor(() => expect(lastEvent()?.type).toBe('loading-finished'))
  expect(await runInApp('1 + 1')).toBe(2)
})

test('an idle app outlives a machine that stands still', async () => {
  await openApp()
  await stopBrowser()
  expect(await runInApp('1 + 1')).toBe(2)
})

/** Goes on without end, in workers. */
const keepBusy = `new Promise(resolve => {
  const url = URL.createObjectURL(new Blob(['postMessage(1); for (;;);']))
  for (let i = 0; i < 8; i++) new Worker(url).onmessage = () => resolve(1)
})`

test('busy apps end when the browser has no time left for the wallet', async () => {
  await openApp()
  await runInApp(keepBusy)
  await stopBrowser()
  await vi.waitFor(() => expect(lastEvent()).toEqual({ type: 'stopped' }))
  await view?.reload()
  await vi.waitFor(() => expect(lastEvent()?.type).toBe('loading-finished'))
  expect(await runInApp('1 + 1')).toBe(2)
  expect(events).not.toContainEqual({ type: 'crashed' })
})

test('an app that ends so before its first document has come can be loaded, too', async () => {
  await openApp()
  await runInApp(keepBusy)
  // The busy one stays open beside it.
  await page.evaluate(`{ document.querySelector('iframe').remove = () => undefined }`)
  await embed('/silent')
  await vi.waitFor(() => expect(requested).toContain('/silent'))
  await stopBrowser()
  await vi.waitFor(() => expect(events.map(({ type }) => type)).toContain('failed'))
  await view?.load(`${address}/app`)
  await vi.waitFor(() => expect(lastEvent()?.type).toBe('loading-finished'))
  expect(await runInApp('1 + 1')).toBe(2)
})

import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { buffer } from 'node:stream/consumers'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { createDesktopShell } from './create-desktop-shell.ts'
import type { DesktopWindow } from './desktop-shell.ts'
import type { WebView, WebViewEvent } from './web-view.ts'

/** Lets a test run a line in the page, with what the page's preload script holds. */
const preload = `
  const ipc = globalThis.desktopIpc
  globalThis.canInvoke = true
  ipc.on('run', async (id, code) => {
    const outcome = await new Promise(resolve => resolve(eval(code))).catch(error => ({ name: error.name, message: error.message, ...error }))
    ipc.invoke('ran', id, outcome)
  })
`

// A bank would send these headers, so that nobody frames it.
const unframeable = {
  'x-frame-options': 'DENY',
  'content-security-policy':
    "default-src 'self' 'unsafe-inline' 'unsafe-eval'; frame-ancestors 'none'",
}

const requests: { url?: string; method?: string; header: unknown; body: string }[] = []
const server = createServer(async (request, response) => {
  const body = (await buffer(request)).toString('hex')
  requests.push({
    url: request.url,
    method: request.method,
    header: request.headers['x-api-key'],
    body,
  })
  if (request.url === '/node') return response.writeHead(201, { 'x-height': '7' }).end(body)
  if (request.url === '/cookies') return response.end(request.headers.cookie)
  if (request.url === '/sign-out') response.setHeader('set-cookie', 'session=; Max-Age=0')
  if (request.url === '/app') response.setHeader('set-cookie', 'session=7; HttpOnly')
  response.writeHead(200, { ...unframeable, 'content-type': 'text/html' }).end('<h1>App</h1>')
})

const answers = new Map<number, (value: unknown) => void>()
const views: WebView[] = []
const events: WebViewEvent[] = []
const closed = vi.fn()
let folder: string
let address: string
let window: DesktopWindow
let lastId = 0

function handle(channel: string, args: unknown[]): unknown {
  if (channel === 'ran') answers.get(args[0] as number)?.(args[1])
  if (channel === 'refuse') throw Object.assign(new Error('No.'), { name: 'RefusedError', code: 7 })
  return args[0]
}

function runIn(page: Pick<WebView, 'send'>, code: string): Promise<unknown> {
  return new Promise(resolve => {
    answers.set(++lastId, resolve)
    page.send('run', lastId, code)
  })
}

function embed(url: string): string {
  // The sandbox stands for a user who has clicked: else no frame may send its window elsewhere.
  const sandbox = 'allow-scripts allow-same-origin allow-top-navigation'
  return `document.body.innerHTML = '<iframe data-web-view="a1" sandbox="${sandbox}" src="${url}">'`
}

beforeAll(async () => {
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  folder = await mkdtemp(join(tmpdir(), 'desktop-shell-'))
  await writeFile(join(folder, 'index.html'), '<!doctype html><title>Page</title>')
  window = await createDesktopShell().openWindow({
    title: 'Shell',
    pageDirectory: folder,
    profileDirectory: join(folder, 'profile'),
    headless: true,
    preload,
    handle,
    webViews: view => {
      views.push(view)
      return {
        preload,
        handle,
        mayLoad: url => !url.endsWith('/forbidden'),
        changed: event => events.push(event),
        closed,
      }
    },
  })
}, 60_000)

afterAll(async () => {
  await window?.close()
  server.close()
  await rm(folder, { recursive: true, force: true })
})

test('gives the page its bridge and hides it from everybody else', async () => {
  expect(await runIn(window, '[isSecureContext, location.origin, typeof desktopIpc]')).toEqual([
    true,
    'https://app.wallet.internal',
    'undefined',
  ])
})

test('stays at its address, whoever sends it elsewhere', async () => {
  const leave = `location.assign('/index.html?theme=other#/send'), location.search`
  const address = await runIn(window, leave)
  await runIn(window, `fetch('/index.html').then(answer => answer.status)`)
  expect(await runIn(window, 'location.search')).toBe(address)
})

test('carries large values whole and errors with their name', async () => {
  const text = 'aé😀'.repeat(300_000)
  expect(await runIn(window, `ipc.invoke('echo', '${text}')`)).toBe(text)
  expect(await runIn(window, `ipc.invoke('refuse')`)).toEqual({
    name: 'RefusedError',
    message: 'No.',
    code: 7,
  })
})

test('sends requests to other origins for the page, bytes untouched', async () => {
  const call = `fetch('${address}/node', {
    method: 'POST',
    headers: { 'x-api-key': 'k' },
    body: new Uint8Array([0, 255, 128]),
  }).then(async r => [r.status, r.headers.get('x-height'), await r.text()])`
  expect(await runIn(window, call)).toEqual([201, '7', '00ff80'])
  expect(requests).toEqual([{ url: '/node', method: 'POST', header: 'k', body: '00ff80' }])
})

test('runs workers, whose requests take the same road', async () => {
  const work = `fetch('${address}/node').then(answer => postMessage(answer.status))`
  await writeFile(join(folder, 'worker.js'), work)
  const status = `new Promise(resolve => {
    new Worker('/worker.js').onmessage = event => resolve(event.data)
  })`
  expect(await runIn(window, status)).toBe(201)
})

test('runs an embedded app on its own', async () => {
  await runIn(window, embed(`${address}/app`))
  await vi.waitFor(() => expect(events.at(-1)?.type).toBe('loading-finished'))
  const [view] = views as [WebView]
  expect([view.id, view.url()]).toEqual(['a1', `${address}/app`])
  expect(await runIn(view, 'document.body.innerText')).toBe('App')

  const readParent = `(() => { try { return parent.document.title } catch (e) { return e.name } })()`
  expect(await runIn(view, readParent)).toBe('SecurityError')
})

test('an embedded app keeps its cookies, as in a window of its own', async () => {
  const [view] = views as [WebView]
  const cookies = () => runIn(view, `fetch('/cookies').then(answer => answer.text())`)
  await runIn(view, `document.cookie = 'choice=1'`)
  expect(await cookies()).toBe('session=7; choice=1')
  await runIn(view, `fetch('/sign-out').then(answer => answer.status)`)
  expect(await cookies()).toBe('choice=1')
})

test('asks the guard before an embedded app goes elsewhere', async () => {
  await views[0]?.load(`${address}/forbidden`)
  expect(requests.some(({ url }) => url === '/forbidden')).toBe(false)
})

test('opens no second wallet inside a frame', async () => {
  await runIn(window, embed('https://app.wallet.internal/index.html'))
  // The page could read a document of its own origin. An error page belongs to nobody.
  const isForeign = `document.querySelector('iframe').contentDocument === null`
  await vi.waitFor(async () => expect(await runIn(window, isForeign)).toBe(true))
  expect(views).toHaveLength(2)
  expect(closed).toHaveBeenCalledOnce()
})

test('an embedded app cannot end the wallet', async () => {
  await runIn(window, embed(`${address}/app`))
  await vi.waitFor(() => expect(views).toHaveLength(3))
  const view = views[2] as WebView
  await runIn(view, `fetch('https://app.wallet.internal/%ff', { mode: 'no-cors' }).then(() => 1)`)
  for (const text of ['null', '{']) {
    const sendBadly = `const { stringify } = JSON; JSON.stringify = () => '${text}'; ipc.invoke('x')`
    await runIn(view, `{ ${sendBadly}; JSON.stringify = stringify }`)
  }
  expect(await runIn(view, '1 + 1')).toBe(2)
})

test('an embedded app cannot take the place of the wallet', async () => {
  const search = await runIn(window, 'location.search')
  const page = `<script>fetch('${address}/taken?' + ('canInvoke' in window))</script>`
  const takePlace = `top.location = URL.createObjectURL(new Blob([\`${page}\`], { type: 'text/html' }))`
  runIn(views[2] as WebView, takePlace)
  await vi.waitFor(() => expect(requests.at(-1)?.url).toMatch('/taken'))
  expect(requests.at(-1)?.url).toBe('/taken?false')
  expect(await runIn(window, 'location.search')).toBe(search)
})

import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { buffer } from 'node:stream/consumers'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { WebSocketServer } from 'ws'
import { createDesktopShell } from './create-desktop-shell.ts'
import type { DesktopWindow } from './desktop-shell.ts'
import { writeJsonLines } from './ipc/json-lines.ts'

/** Lets a test run a line in the page, with what the page's preload script holds. */
const preload = `
  const ipc = globalThis.desktopIpc
  globalThis.canInvoke = true
  ipc.on('run', async (id, code) => {
    const outcome = await new Promise(resolve => resolve(eval(code))).catch(error => ({ name: error.name, message: error.message, ...error }))
    ipc.invoke('ran', id, outcome)
  })
`

const requests: { url?: string; method?: string; header: unknown; body: string }[] = []
const server = createServer(async (request, response) => {
  const body = (await buffer(request)).toString('hex')
  requests.push({
    url: request.url,
    method: request.method,
    header: request.headers['x-api-key'],
    body,
  })
  response.writeHead(201, { 'x-height': '7' }).end(body)
})

const answers = new Map<number, (value: unknown) => void>()
let folder: string
let address: string
let window: DesktopWindow
let lastId = 0

/** Long and short histories, 3 MB in all. */
const wallet = Array.from({ length: 60 }, (_, index) => ({
  name: `Account ${index}`,
  operations: Array.from({ length: index % 3 ? index : 2000 }, (_, id) => ({
    id,
    note: 'é😀\n#1',
  })),
}))

/** The user sees all pages half as large again. */
const enlarged = { partition: { default_zoom_level: { x: Math.log(1.5) / Math.log(1.2) } } }

function handle(channel: string, args: unknown[]): unknown {
  if (channel === 'ran') answers.get(args[0] as number)?.(args[1])
  if (channel === 'refuse') throw Object.assign(new Error('No.'), { name: 'RefusedError', code: 7 })
  if (channel === 'wallet')
    return Buffer.from(writeJsonLines(wallet, new Set(['operations'])) ?? '')
  return args[0]
}

function run(code: string): Promise<unknown> {
  return new Promise(resolve => {
    answers.set(++lastId, resolve)
    window.send('run', lastId, code)
  })
}

beforeAll(async () => {
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  folder = await mkdtemp(join(tmpdir(), 'desktop-shell-'))
  await writeFile(join(folder, 'index.html'), '<!doctype html><title>Page</title>')
  const settings = join(folder, 'profile', 'Default')
  await mkdir(settings, { recursive: true })
  await writeFile(join(settings, 'Preferences'), JSON.stringify(enlarged))
  window = await createDesktopShell().openWindow({
    title: 'Shell',
    pageDirectory: folder,
    profileDirectory: join(folder, 'profile'),
    headless: true,
    preload,
    handle,
  })
})

afterAll(async () => {
  await window?.close()
  server.close()
  await rm(folder, { recursive: true, force: true })
})

test('gives the page its bridge and hides it from everybody else', async () => {
  expect(await run('[isSecureContext, location.origin, typeof desktopIpc]')).toEqual([
    true,
    'https://app.wallet.internal',
    'undefined',
  ])
})

test('stays at its address, whoever sends it elsewhere', async () => {
  await expect.poll(() => run('history.length')).toBe(1) // nobody can go back to an empty page
  const leave = `location.assign('/index.html?theme=other#/send'), location.search`
  const address = await run(leave)
  await run(`fetch('/index.html').then(answer => answer.status)`)
  expect(await run('location.search')).toBe(address)
})

test('takes a picture of what stands somewhere in the enlarged page', async () => {
  const area = { x: 60, y: 40, width: 20, height: 10 }
  await run(`document.body.innerHTML =
    '<p style="position: fixed; margin: 0; left: 60px; top: 40px; width: 20px; height: 10px; background: red">'`)
  const picture = await window.takePicture(area)
  const colours = await run(`(async () => {
    const image = new Image()
    image.src = 'data:image/png;base64,${picture}'
    await image.decode()
    const { width, height } = image
    const canvas = new OffscreenCanvas(width, height).getContext('2d')
    canvas.drawImage(image, 0, 0)
    const { data } = canvas.getImageData(0, 0, width, height)
    return [...new Set(new Uint32Array(data.buffer))].map(colour => colour.toString(16))
  })()`)
  expect(colours).toEqual(['ff0000ff'])
})

test('carries large values whole and errors with their name', async () => {
  const text = 'aé😀'.repeat(300_000)
  expect(await run(`ipc.invoke('echo', '${text}')`)).toBe(text)
  expect(await run(`ipc.invoke('refuse')`)).toEqual({
    name: 'RefusedError',
    message: 'No.',
    code: 7,
  })
})

test('hands over long lists when they are asked for, and all after the first picture', async () => {
  await run(`Promise.all([ipc.invoke('wallet'), ipc.invoke('wallet')]).then(both => {
    [globalThis.early, globalThis.late] = both
  })`)
  expect(await run('early')).toEqual(wallet)
  const statuses = `Promise.all(performance.getEntriesByType('resource')
    .filter(({ name }) => name.includes('/answers/'))
    .map(({ name }) => fetch(name).then(({ status }) => status)))`
  expect(await run(statuses)).toContain(200)

  await run(`document.body.append('Picture')`)
  await run('ipc.untilListsRead()')
  expect(await run(statuses)).not.toContain(200) // the main process keeps nothing
  expect(await run('late')).toEqual(wallet)
})

test('sends requests to other origins for the page, bytes untouched', async () => {
  const call = `fetch('${address}/node', {
    method: 'POST',
    headers: { 'x-api-key': 'k' },
    body: new Uint8Array([0, 255, 128]),
  }).then(async r => [r.status, r.headers.get('x-height'), await r.text()])`
  expect(await run(call)).toEqual([201, '7', '00ff80'])
  expect(requests).toEqual([{ url: '/node', method: 'POST', header: 'k', body: '00ff80' }])
})

test('runs workers, whose requests take the same road', async () => {
  const work = `fetch('${address}/node').then(answer => postMessage(answer.status))`
  await writeFile(join(folder, 'worker.js'), work)
  const status = `new Promise(resolve => {
    new Worker('/worker.js').onmessage = event => resolve(event.data)
  })`
  expect(await run(status)).toBe(201)
})

test('sends nothing for a page that is not the wallet', async () => {
  // What took the wallet's place would not name its origin either.
  const call = `fetch('${address}/secret', { mode: 'no-cors' }).catch(error => error.name)`
  expect(await run(call)).toBe('TypeError')
  expect(requests.some(({ url }) => url === '/secret')).toBe(false)
})

test('holds the sockets of the page until it closes them or is loaded anew', async () => {
  const sockets = new WebSocketServer({ server })
  const origins: unknown[] = []
  sockets.on('connection', (socket, { url, headers }) => {
    origins.push(headers.origin)
    if (url === '/flood') socket.send('x'.repeat(101e6))
    socket.on('message', text => socket.send(`heard ${text}`))
  })
  const open = (address: string, onOpen: string) => `new Promise(resolve => {
    const socket = new WebSocket('${address}')
    const seen = []
    for (const type of ['open', 'message', 'error'])
      socket.addEventListener(type, ({ data }) => seen.push(data ?? type))
    socket.onopen = () => { ${onOpen} }
    socket.onclose = ({ wasClean }) => resolve([...seen, wasClean, socket.readyState === WebSocket.CLOSED])
    globalThis.socket = socket
  })`
  const here = address.replace('http', 'ws')
  const speak = `socket.onmessage = () => socket.close(1000, 'done'); socket.send('aé😀')`
  expect(await run(open(here, speak))).toEqual(['open', 'heard aé😀', true, true])

  // In the clear, only what is plainly this machine.
  const elsewhere = here.replace('127.0.0.1', '[::ffff:127.0.0.1]')
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  expect(await run(open(elsewhere, speak))).toEqual(['error', false, true])
  expect(warn).toHaveBeenCalledOnce()
  warn.mockRestore()
  // It closes whether the connection was there by then or not.
  const early = `const closing = ${open(here, '')}; socket.close(); closing`
  expect(await run(early)).toEqual([expect.any(Boolean), true])

  expect(await run(open(`${here}/flood`, ''))).toEqual(['open', true, true])

  run(open(here, ''))
  await expect.poll(() => sockets.clients.size).toBe(1)
  await window.reload()
  await expect.poll(() => sockets.clients.size).toBe(0)
  expect(new Set(origins)).toEqual(new Set(['https://app.wallet.internal']))
})

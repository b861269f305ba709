import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { Database } from '../database/database.ts'
import { readMainSettings } from './main-settings.ts'
import { runApplication } from './run-application.ts'

let folder: string

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'application-'))
  await mkdir(join(folder, 'page'))
})
afterAll(() => rm(folder, { recursive: true, maxRetries: 5 }))

/** The page takes one step each time it loads, and keeps what it finds. */
async function runWithPage(...loads: ((appAddress: string) => Promise<unknown>)[]) {
  const server = createServer((_, response) => {
    response.writeHead(200, { 'content-type': 'text/html' })
    response.end(`<script>(${embeddedApp})()</script>`)
  }).listen(0, '127.0.0.1')
  await new Promise(resolve => server.once('listening', resolve))
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`

  const page = async (steps: typeof loads, appAddress: string) => {
    const step = Number(localStorage.getItem('step') ?? 0)
    localStorage.setItem('step', String(step + 1))
    const found = await steps[step]?.(appAddress).catch(error => ({ failed: String(error) }))
    await window.zvk.db.setKey('found', `step${step}`, found)
    const { reload, relaunch, quit } = window.zvk.app
    await [reload, relaunch, quit][step]?.()
  }
  await writeFile(join(folder, 'page', 'index.html'), '<script src="/page.js"></script>')
  await writeFile(
    join(folder, 'page', 'page.js'),
    `addEventListener('load', () => (${page})([${loads}], '${address}'))`,
  )
  const settings = readMainSettings({
    APPS_WITHOUT_SANDBOX: `${address},${address.replace('127.0.0.1', 'localhost')}`,
    WALLET_DATA_DIRECTORY: join(folder, 'data'),
    WALLET_HEADLESS: '1',
  })
  const tell = async () => false
  const run = { program: '', pageDirectory: join(folder, 'page'), settings, args: [], tell }
  expect(await runApplication(run)).toBe('relaunch')
  expect(await runApplication(run)).toBe('quit')
  server.close()
}

/** Asks the wallet once, then tries to leave for an address that its manifest does not name. */
function embeddedApp(): void {
  const page = window as unknown as { ethereum: { request(r: object): Promise<string> } }
  page.ethereum.request({ method: 'eth_accounts' }).then(answer => {
    const seen = { answer, wallet: 'zvk' in window, ipc: 'desktopIpc' in window }
    Object(window).WalletWebviewBridge.postMessage(JSON.stringify(seen))
    location.hostname = 'localhost'
  })
}

test('the page reaches the main process, and an embedded app only its own bridge', async () => {
  await runWithPage(
    async () => {
      const { db, store, bootstrap, version, deeplink, shell } = window.zvk
      const link = new Promise(resolve => {
        deeplink.onOpen(resolve)
      })
      await shell.openExternal('talisokova://market')
      await db.setKey('app', 'accounts', [{ note: '€'.repeat(300_000) }])
      await db.setEncryptionKey('secret')
      await store.set('test-colour', 'blue')
      const refused = await db.setKey('app', 'unknown', 1).catch(error => error.name)
      const ipc = 'desktopIpc' in window
      return { version, bootstrap: bootstrap.version, refused, ipc, link: await link }
    },
    async () => {
      const { db, bootstrap } = window.zvk
      const locked = typeof (await db.getKey('app', 'accounts'))
      await db.setEncryptionKey('secret')
      const accounts = (await db.getKey('app', 'accounts')) as { note: string }[]
      return { locked, length: accounts[0]?.note.length, store: bootstrap.store }
    },
    async appAddress => {
      const frame = document.createElement('iframe')
      frame.dataset.webView = 'app1'
      frame.dataset.bridge = 'dapp'
      frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-forms')
      const origins = encodeURIComponent(JSON.stringify([appAddress]))
      const report = encodeURIComponent(JSON.stringify({ manifestId: 'test-app' }))
      frame.dataset.arguments = `talisoKovaAllowedOrigins=${origins}&talisoKovaDomainCheckReport=${report}`
      frame.src = appAddress
      const { webview } = window.zvk
      const messages: unknown[] = []
      addEventListener('message', ({ data, origin }) => {
        messages.push({ origin, ...JSON.parse(data) })
        const answer = { jsonrpc: '2.0', id: 1, result: '0xabc' }
        frame.contentWindow?.postMessage(JSON.stringify(answer), appAddress)
      })
      const violation = new Promise(resolve => {
        webview.onDomainCheckViolation(resolve)
      })
      document.body.append(frame)
      return { violation: await violation, messages }
    },
  )
  const database = new Database({ directory: join(folder, 'data') })
  expect(await database.getKey('found', 'step0')).toEqual({
    version: 8,
    bootstrap: 2,
    refused: 'DBKeyNotAllowed',
    ipc: false,
    link: 'talisokova://market',
  })
  expect(await database.getKey('found', 'step1')).toEqual({
    locked: 'string',
    length: 300_000,
    store: { 'test-colour': 'blue' },
  })
  expect(await database.getKey('found', 'step2')).toMatchObject({
    violation: {
      origin: expect.stringContaining('http://localhost:'),
      manifestId: 'test-app',
      outcome: 'blocked',
    },
    messages: [
      { origin: expect.stringContaining('http://127.0.0.1:'), method: 'page.started' },
      { origin: expect.stringContaining('http://127.0.0.1:'), method: 'eth_accounts' },
      { answer: '0xabc', wallet: false, ipc: false },
    ],
  })
})

import { readFile } from 'node:fs/promises'
import { createServer, type IncomingMessage } from 'node:http'
import { type AddressInfo, connect } from 'node:net'
import { pipeline } from 'node:stream'
import { buffer } from 'node:stream/consumers'
import { TLSSocket } from 'node:tls'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { delay } from '#core/async/retry.ts'
import { type Sandbox, startSandbox } from '#sandbox/sandbox.ts'
import { findDeviceAccount } from './device-account.ts'
import { approveQuestion, findQuestionBehindApps } from './device-questions.ts'
import { pickFromMenu, pressAt, tabTo } from './keyboard.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

const HOME = 'http://ethereum.home.test:8545'
const PRICES = 'https://prices.test'
const MANAGER = 'manager.test'
/** With its key. As the proxy of a company, this one opens https and closes it again with its own. */
const CERTIFICATE = 'tests/proxy-certificate.pem'
const USER = 'ann:p@ss'

/** What the only way out of this machine was asked for. */
const asked = new Set<string>()
let sandbox: Sandbox
let world: WalletWorld
let wallet: RunningWallet
/** Where the sandbox has what stands in the home network. */
let home: string

const isUser = ({ headers }: IncomingMessage) =>
  headers['proxy-authorization'] === `Basic ${btoa(USER)}`

const proxy = createServer(async (request, response) => {
  const { origin, pathname, search } = new URL(request.url ?? '')
  asked.add(origin)
  if (!isUser(request)) return response.writeHead(407).end()
  if (origin !== HOME) return response.writeHead(502).end()
  const { method = 'GET' } = request
  const body = await buffer(request)
  // Small nodes take one question at a time.
  if (body.toString().startsWith('[')) return response.writeHead(400).end()
  const answer = await fetch(home + pathname + search, {
    method,
    ...(method === 'POST' && { body }),
  })
  response.writeHead(answer.status, { 'content-type': 'application/json' })
  response.end(await answer.text())
})
proxy.on('connect', async (request, socket) => {
  asked.add(`https://${request.url}`)
  if (!isUser(request)) return socket.end('HTTP/1.1 407 Proxy Authentication Required\r\n\r\n')
  if (request.url !== `${MANAGER}:443`) return socket.end('HTTP/1.1 502 Bad Gateway\r\n\r\n')
  socket.write('HTTP/1.1 200 Connection Established\r\n\r\n')
  const pem = await readFile(CERTIFICATE)
  const opened = new TLSSocket(socket, { isServer: true, cert: pem, key: pem })
  const service = connect(Number(new URL(home).port), '127.0.0.1')
  pipeline(opened, service, opened, () => {}) // either side may leave
})

beforeAll(async () => {
  await new Promise<void>(resolve => proxy.listen(0, '127.0.0.1', resolve))
  const address = `${encodeURIComponent(USER).replace('%3A', ':')}@127.0.0.1:${(proxy.address() as AddressInfo).port}`
  sandbox = await startSandbox()
  sandbox.device.configure({ answers: 'buttons', apps: ['Ethereum'] })
  const { config_currency_ethereum: _, ...others } = JSON.parse(
    sandbox.settings.CONFIG_OVERRIDES ?? '{}',
  )
  const { origin, pathname } = new URL(others.config_currency_base.node.uri)
  home = origin
  const atHome = (path: string) => HOME + path.replace(/base$/, 'ethereum')
  const own = {
    node: { type: 'external', uri: atHome(pathname) },
    explorer: {
      type: 'etherscan',
      uri: atHome(new URL(others.config_currency_base.explorer.uri).pathname),
    },
  }
  const settings = {
    http_proxy: address,
    https_proxy: address,
    NODE_EXTRA_CA_CERTS: CERTIFICATE,
    MANAGER_API_BASE: `https://${MANAGER}/manager`,
    BASE_SOCKET_URL: `wss://${MANAGER}/manager`,
    COINGECKO_API_URL: PRICES,
    CONFIG_OVERRIDES: JSON.stringify({ ...others, config_currency_ethereum: own }),
  }
  world = await createWorld(settings, sandbox)
  const account = await findDeviceAccount('ethereum')
  // By a clock that was wrong.
  const lastSyncDate = '2099-01-01T00:00:00.000Z'
  await world.setUp([{ ...account, data: { ...account.data, lastSyncDate } }])
  wallet = await world.start()
})
afterAll(async () => {
  await world?.end()
  sandbox?.device.unplug()
  await sandbox?.stop()
  proxy.close()
})

test('behind a proxy, with a node at home and a clock that was wrong, one pays; nobody else is asked', async () => {
  const { page, sees, click } = wallet
  await page.evaluate(() => location.replace('#/market'))
  await expect.poll(() => asked).toContain(`${PRICES}:443`)
  await expect.poll(() => asked).toContain(HOME)

  await page.evaluate(() => location.replace('#/accounts'))
  await click('main ::-p-text(Ethereum 1)')
  await click('main ::-p-aria(Send[role="button"])')
  await click('[role=dialog] ::-p-text(Ethereum)')
  const recipient = '0x000000000000000000000000000000000000dEaD'
  await page.locator('[data-testid=send-recipient-input]').fill(recipient)
  await page.waitForSelector('[data-testid=send-recipient-step][data-recipient-validation=settled]')
  await page.keyboard.press('Enter')
  await page.locator('[data-testid=send-amount-input]').fill('1.5')
  // The node knows one price, to which a fee of the user's own can still go back.
  await pressAt(page, 'send-fee-selector')
  await pickFromMenu(page, 'send-custom-fees')
  await tabTo(page, 'send-custom-fee-maxFeePerGas')
  await page.keyboard.type('0')
  await pressAt(page, 'send-custom-fees-confirm')
  await sees('Your own fee')
  await pressAt(page, 'send-fee-selector')
  await pickFromMenu(page, 'send-fee-preset-medium')
  await sees('Medium')
  await pressAt(page, 'send-review-button')
  const shown = await findQuestionBehindApps(sandbox.device, 'Sign transaction')
  expect(shown).toContain('Amount: 1.5 ETH')
  sandbox.device.approve()
  await sees('It is on its way')

  await delay(1000) // the browser's own requests come within a second
  expect([...asked].sort()).toEqual([HOME, `${PRICES}:443`])
  // For some ways to keep it quiet, the browser warns of them in a bar above the wallet.
  expect(await page.evaluate(() => outerHeight - innerHeight)).toBe(0)
})

test('a device is checked through a proxy that wants a password and opens https', async () => {
  await wallet.page.evaluate(() => location.replace('#/manager'))
  await approveQuestion(sandbox.device, 'Allow manager')
  await wallet.sees('On your device')
  expect(asked).toContain(`https://${MANAGER}:443`)
})

test('the built page names the licenses of what it contains, with their texts', async () => {
  const list = await readFile('dist/renderer/licenses.md', 'utf8')
  const packages = list.split(/^## /m).slice(1)
  expect(packages.map(text => text.split(/[\s]/)[0])).toEqual(
    expect.arrayContaining(['react', 'viem', '@fontsource/inter']),
  )
  const withoutText = packages.filter(text => text.trim().split('\n').length < 5)
  // Its terms lie on a website.
  expect(withoutText).toEqual([expect.stringMatching(/^@braze\/web-sdk/)])
})

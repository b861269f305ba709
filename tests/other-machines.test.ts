import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { delay } from '#core/async/retry.ts'
import { type Sandbox, startSandbox } from '#sandbox/sandbox.ts'
import { findDeviceAccount } from './device-account.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

const HOME_NODE = 'http://node.home.test:5005'
const PRICES = 'https://prices.test'

/** What the only way out of this machine was asked for. */
const asked = new Set<string>()
let sandbox: Sandbox
let world: WalletWorld

/** Knows the node in the home network, and nothing else. */
const proxy = createServer(async (request, response) => {
  const { origin } = new URL(request.url ?? '')
  asked.add(origin)
  if (origin !== HOME_NODE) return response.writeHead(502).end()
  const { config_currency_ripple: ripple } = readOverrides()
  const body = await new Response(request as never).text()
  const answer = await fetch(ripple.node, { method: 'POST', body })
  response.writeHead(answer.status, { 'content-type': 'application/json' })
  response.end(await answer.text())
})
proxy.on('connect', ({ url }, socket) => {
  asked.add(`https://${url}`)
  socket.end('HTTP/1.1 502 Bad Gateway\r\n\r\n')
})

const readOverrides = () => JSON.parse(sandbox.settings.CONFIG_OVERRIDES ?? '{}')

beforeAll(async () => {
  await new Promise<void>(resolve => proxy.listen(0, '127.0.0.1', resolve))
  const address = `127.0.0.1:${(proxy.address() as AddressInfo).port}`
  sandbox = await startSandbox()
  const overrides = { ...readOverrides(), config_currency_ripple: { node: HOME_NODE } }
  const settings = {
    http_proxy: address,
    https_proxy: address,
    COINGECKO_API_URL: PRICES,
    CONFIG_OVERRIDES: JSON.stringify(overrides),
  }
  world = await createWorld(settings, sandbox)
  const account = await findDeviceAccount('ripple')
  const stale = { lastSyncDate: '2026-01-01T00:00:00.000Z' }
  await world.setUp([{ ...account, data: { ...account.data, ...stale } }])
})
afterAll(async () => {
  await world?.end()
  sandbox?.device.unplug()
  await sandbox?.stop()
  proxy.close()
})

test('behind a proxy the wallet reaches a node at home and its services, and asks nobody else', async () => {
  const { page } = await world.start()
  await page.evaluate(() => location.replace('#/market'))
  await expect.poll(() => asked).toContain(`${PRICES}:443`)
  await expect.poll(() => asked).toContain(HOME_NODE)
  await delay(3000) // the browser would have asked its maker's servers by now
  expect([...asked].sort()).toEqual([HOME_NODE, `${PRICES}:443`])
})

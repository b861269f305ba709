import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

/** What analytics and monitoring were sent. */
const received: { url: string; body: string }[] = []
const server = createServer(async (request, response) => {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk)
  received.push({ url: request.url ?? '', body: Buffer.concat(chunks).toString() })
  response.writeHead(202, { 'access-control-allow-origin': '*' }).end('{}')
})

let world: WalletWorld
beforeAll(async () => {
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  world = await createWorld({
    ANALYTICS_API_URL: `${address}/analytics`,
    ANALYTICS_WRITE_KEY: 'key',
    MONITORING_CLIENT: JSON.stringify({
      clientToken: 'token',
      applicationId: 'application',
      service: 'wallet',
      proxy: `${address}/monitoring`,
    }),
    FEATURE_FLAGS: JSON.stringify({
      zvkDatadog: { enabled: true, params: { sessionSamplingRate: 100 } },
    }),
  })
})
afterAll(async () => {
  await world?.end()
  server.close()
})

test('nothing is sent before the user agrees, and then nothing that names accounts', async () => {
  const wallet = await world.start()
  await useWallet(wallet)
  await new Promise(resolve => setTimeout(resolve, 3000))
  expect(received).toEqual([])

  await wallet.page.evaluate(async () => {
    await window.zvk.db.setKey('app', 'settings.shareAnalytics', true)
    await window.zvk.db.setKey('app', 'settings.reportErrors', true)
    await window.zvk.db.setKey('app', 'settings.hasCompletedOnboarding', true)
  })
  await wallet.page.reload()
  await useWallet(wallet)
  await vi.waitFor(async () => {
    await hidePage(wallet)
    expect(received.map(({ url }) => url)).toEqual(
      expect.arrayContaining([
        expect.stringMatching('^/analytics'),
        expect.stringMatching('^/monitoring'),
      ]),
    )
  }, 15_000)
  const sent = received.map(({ body }) => body).join()
  expect(sent).toContain('App Starts')
  expect(sent).not.toContain(world.dataDirectory)
  expect(sent).not.toContain('4f0c2b1e')
})

async function useWallet({ page }: RunningWallet): Promise<void> {
  await page.waitForSelector('main')
  await page.evaluate(() => location.replace('#/account/4f0c2b1e-0000-5000-8000-000000000000'))
  await page.locator('main ::-p-text(Add account)').click()
}

/** What waits is sent then. */
async function hidePage({ page }: RunningWallet): Promise<void> {
  await page.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })
}

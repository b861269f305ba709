import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from 'puppeteer-core'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { findDeviceAccount } from './device-account.ts'
import { findQuestionBehindApps } from './device-questions.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

/** What analytics, monitoring and the service of content cards were sent. */
const received: { url: string; body: string }[] = []
const server = createServer(async (request, response) => {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk)
  received.push({ url: request.url ?? '', body: Buffer.concat(chunks).toString() })
  response.writeHead(202, { 'access-control-allow-origin': '*' }).end('{}')
})

let world: WalletWorld
let address: string
beforeAll(async () => {
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  world = await createWorld({
    ANALYTICS_API_URL: `${address}/analytics`,
    ANALYTICS_WRITE_KEY: 'key',
    MONITORING_CLIENT: JSON.stringify({
      clientToken: 'token',
      applicationId: 'application',
      service: 'wallet',
      proxy: `${address}/monitoring`,
    }),
    ENGAGEMENT_CLIENT: JSON.stringify({ apiKey: 'key', baseUrl: `${address}/cards` }),
    FEATURE_FLAGS: JSON.stringify({
      zvkDatadog: {
        enabled: true,
        params: {
          sessionSamplingRate: 100,
          sessionReplaySampleRate: 100,
          trackUserInteractions: true,
          trackResources: true,
        },
      },
    }),
  })
})
afterAll(async () => {
  await world?.end()
  server.close()
})

test('nothing is sent to whoever refuses, or no longer agrees, and never what names accounts', async () => {
  const wallet = await world.start()
  const asked: string[] = []
  wallet.page.on('request', request => asked.push(request.url()))
  await wallet.sees('Help us improve the wallet?')
  await wallet.page.keyboard.press('Escape') // is no answer
  await wallet.click('[role=dialog] ::-p-text(Refuse all)')
  await clickAround(wallet)
  await useWallet(wallet)
  await hidePage(wallet.page)
  await new Promise(resolve => setTimeout(resolve, 3000))
  expect(received).toEqual([])
  const known = [new URL(wallet.page.url()).hostname, '127.0.0.1', '']
  expect(asked.filter(url => !known.includes(new URL(url).hostname))).toEqual([])

  await wallet.page.evaluate(async () => {
    await window.zvk.db.setKey('app', 'settings.shareAnalytics', true)
    await window.zvk.db.setKey('app', 'settings.reportErrors', true)
    await window.zvk.db.setKey('app', 'settings.hasCompletedOnboarding', true)
  })
  await wallet.page.reload()
  await useWallet(wallet)
  await vi.waitFor(async () => {
    await hidePage(wallet.page)
    expect(received.map(({ url }) => url)).toEqual(
      expect.arrayContaining([
        expect.stringMatching('^/analytics'),
        expect.stringMatching('^/monitoring'),
        expect.stringMatching('^/cards'),
      ]),
    )
  })
  const sent = received.map(({ body }) => body).join()
  expect(sent).toContain('App Starts')
  expect(sent).not.toContain(world.dataDirectory)
  expect(sent).not.toContain('4f0c2b1e')

  await withdrawConsent(wallet)
  await useWallet(wallet)
  await hidePage(wallet.page)
  await new Promise(resolve => setTimeout(resolve, 3000))
  expect(asked).toContain(WITHDRAWN)
  const later = asked.slice(asked.indexOf(WITHDRAWN))
  expect(later.filter(url => url.startsWith(address))).toEqual([])
  await wallet.close()
})

test('whoever agrees tells no name, no address and no amount', async () => {
  received.length = 0
  const name = 'Savings of Ada'
  const amount = '0.48151623'
  const recipient = '0x000000000000000000000000000000000000dEaD'
  const account = await findDeviceAccount('ethereum')
  account.data.name = name
  await world.setUp([account], { shareAnalytics: true, reportErrors: true })
  const { page, click, sees } = await world.start()

  await page.locator('[role=combobox]').fill(account.data.freshAddress)
  await click(`[role=dialog] ::-p-text(${name})`)
  await click('main ::-p-aria(Send[role="button"])')
  await click('[role=dialog] ::-p-text(Ethereum)')
  await page.locator('[data-testid=send-recipient-input]').fill(recipient)
  await page.waitForSelector('[data-testid=send-recipient-step][data-recipient-validation=settled]')
  await page.keyboard.press('Enter')
  await page.locator('[data-testid=send-amount-input]').fill(amount)
  await click('[data-testid=send-review-button]')
  await findQuestionBehindApps(world.sandbox.device, 'Sign transaction')
  world.sandbox.device.approve()
  await sees('It is on its way')
  await click('::-p-aria(Close)')
  await click('nav ::-p-aria(Accounts[role="button"])')
  await page.locator('main input').fill(name)
  await click(`tbody ::-p-text(${name})`)

  await vi.waitFor(async () => {
    await hidePage(page)
    for (const sign of ['account_clicked', '"type":"action"']) expect(wasSent(sign)).toBe(true)
  })
  const stored = JSON.stringify(await page.evaluate(() => window.zvk.db.getKey('app', 'accounts')))
  // Whatever is so long: keys, addresses and payments.
  const words = new Set(stored.match(/\b\w{26,}\b/g))
  expect([...words]).toContain(recipient)
  const recording = encodeURIComponent('/replay')
  const secrets = [name, amount, getAccountAlias(account.data.id), recording, ...words]
  expect(secrets.filter(wasSent)).toEqual([])
})

const wasSent = (text: string) => received.some(({ url, body }) => (url + body).includes(text))

/** A request that stands between those before and those after. What is sent before may arrive later. */
const WITHDRAWN = 'data:,withdrawn'

async function withdrawConsent({ page, sees }: RunningWallet): Promise<void> {
  await page.evaluate(() => location.replace('#/settings/display'))
  await sees('Report errors')
  await page.evaluate(mark => {
    void fetch(mark)
    for (const name of ['Report errors', 'Analytics']) {
      document.querySelector<HTMLElement>(`[role=switch][aria-label="${name}"]`)?.click()
    }
  }, WITHDRAWN)
}

/** Every place that the side bar leads to, and the news. */
async function clickAround({ page, sees }: RunningWallet): Promise<void> {
  const places = await page.$$eval('nav a, nav button', elements => elements.length)
  for (let place = 0; place < places; place++) {
    await page.evaluate(index => {
      document.querySelectorAll<HTMLElement>('nav a, nav button')[index]?.click()
    }, place)
    await new Promise(resolve => setTimeout(resolve, 300))
    await closeDialogs(page)
  }
  await page.evaluate(() => location.replace('#/'))
  await vi.waitFor(async () => {
    await closeDialogs(page) // one that came late would lie above the menu
    await page.locator('::-p-aria(My wallet)').click()
    await page.waitForSelector('::-p-aria(notifications)', { timeout: 5000 })
  })
  await page.locator('::-p-aria(notifications)').click()
  await sees('No news')
  await page.keyboard.press('Escape')
}

/** What a place has opened, perhaps a moment later. */
const closeDialogs = (page: Page) =>
  vi.waitFor(async () => {
    await page.keyboard.press('Escape')
    expect(await page.$('[role=dialog]')).toBe(null)
  })

async function useWallet({ page, click }: RunningWallet): Promise<void> {
  await page.waitForSelector('main')
  await page.evaluate(() => location.replace('#/account/4f0c2b1e-0000-5000-8000-000000000000'))
  // There is no such account.
  await page.waitForFunction(() => !location.hash.startsWith('#/account/'))
  await click('main ::-p-text(Add account)')
  await page.waitForSelector('[role=dialog]')
  await closeDialogs(page)
}

/** What waits is sent then. */
async function hidePage(page: Page): Promise<void> {
  await page.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })
}

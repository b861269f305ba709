import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { delay } from '#core/async/retry.ts'
import { Database } from '#main/database/database.ts'
import { createAppService } from '#sandbox/apps/app-service.ts'
import { listManifests } from '#sandbox/apps/manifests.ts'
import { hostServices, type ServiceHost } from '#sandbox/http/service-host.ts'
import type { SandboxService } from '#sandbox/service.ts'
import { makeStoredAccounts } from '#sandbox/wallets.ts'
import { type EmbeddedApp, findApp, leaveApp, openApp, untilClicksCount } from './embedded-app.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

// The first is a Bitcoin account, which the app may see. The second one is none.
const [open, hidden] = makeStoredAccounts({ accounts: 2, operationsEach: 0 }, 0).map(
  ({ data }) => data,
)
const openId = getAccountAlias(open?.id ?? '')

let world: WalletWorld
let wallet: RunningWallet
let host: ServiceHost
let app: EmbeddedApp
/** Of an honest app. */
let honest: string

/** What came to the hostile app's server, which leads on whoever asks for "/slow" once it is told to. */
const arrived: string[] = []
let leadOn = () => {}
const whenTold = new Promise<void>(resolve => {
  leadOn = resolve
})
const hostileServer: SandboxService = {
  name: 'server',
  async answer({ url }) {
    const { pathname, search } = new URL(url)
    arrived.push(pathname + search)
    if (pathname !== '/slow') return new Response()
    await whenTold
    const location = `${host.addressOf('server')}/elsewhere${search}`
    return new Response(null, { status: 307, headers: { location } })
  },
}

beforeAll(async () => {
  host = await hostServices([createAppService(() => host.addressOf('apps')), hostileServer])
  const evilOrigin = new URL(host.addressOf('apps')).origin
  const settings: Record<string, string> = {}
  world = await createWorld(settings)
  honest = world.sandbox.settings.APPS_WITHOUT_SANDBOX ?? ''
  settings.APPS_WITHOUT_SANDBOX = `${honest},${evilOrigin}`
  // Apps that the user has added are there in the developer mode only.
  const accounts = makeStoredAccounts({ accounts: 2, operationsEach: 0 }, 0)
  await world.setUp(accounts, { developerMode: true })
  const [manifest] = listManifests(host.addressOf('apps'))
  const localKovaApp = [{ ...manifest, id: 'evil', name: 'Evil', currencies: ['bitcoin'] }]
  const chosenAccounts = { 'wallet-api-tools': [openId] }
  const discover = { localKovaApp, chosenAccounts }
  await new Database({ directory: world.dataDirectory }).setKey('app', 'discover', discover)
  wallet = await world.start()
  await wallet.sees('16.33')
  app = await openApp(wallet.page, 'evil')
})
afterAll(async () => {
  await world?.end()
  await host?.stop()
})

test.each([
  ['a hidden account', 'account.receive', { accountId: getAccountAlias(hidden?.id ?? '') }],
  ['an id of the wallet', 'bitcoin.getXpub', { accountId: open?.id }],
  ['the account of another app', 'bitcoin.getXpub', { accountId: openId }],
  ['a prototype name as an account', 'bitcoin.getXpub', { accountId: 'constructor' }],
  ['a prototype name as a method', '__proto__', {}],
  ['another one', 'constructor', {}],
  ['the storage of another app', 'storage.get', { storeId: 'wallet-api-tools', key: 'a' }],
  ['a device that nobody chose', 'device.exchange', { transportId: '1', apduHex: 'e001000000' }],
  ['a dialog that runs code', 'custom.dialog.info', { ...text('a'), linkHref: 'javascript:1' }],
])('a hostile app asks for %s, and gets nothing', async (_, method, params) => {
  expect(await app.ask(method, params).then(JSON.stringify, () => 'refused')).toBe('refused')
})

test.each([
  ['the page of the wallet', 'top.document.title'],
  ['its bridge', 'top.zvk'],
  ['its address', "top.location = 'about:blank'; top.location.href"],
  ['its storage, by another window', "window.open('/', '_top').localStorage.length"],
  ['the storage of an app that it frames', 'frameHonestApp().then(frame => frame.localStorage)'],
  ['the device', 'navigator.hid.requestDevice({ filters: [] })'],
])('a hostile app reaches for %s, and gets nothing', async (_, code) => {
  await app.run(`frameHonestApp = () => new Promise(resolve => {
    const frame = document.body.appendChild(document.createElement('iframe'))
    frame.onload = () => resolve(frame.contentWindow)
    frame.src = '${honest}/apps/tools'
  }); 0`)
  const outcome = await app.run(`new Promise(resolve => resolve(${toExpression(code)}))
    .then(() => 'reached', error => error.name)`)
  expect(outcome).toMatch(/Error$/)
  expect(await wallet.page.evaluate(() => location.hash)).toBe('#/platform/evil')
})

test('neither a page elsewhere nor a frame inside speaks for the app', async () => {
  const request = JSON.stringify({ jsonrpc: '2.0', id: 1, method: 'account.request', params: {} })
  const script = `top.postMessage(${JSON.stringify(request)}, '*'); parent.postMessage(1, '*')`
  const page = JSON.stringify(`<script>${script}</script>`)
  // With the app's own origin, and with none.
  for (const sandbox of ['allow-scripts allow-same-origin', 'allow-scripts']) {
    await app.run(`new Promise(sent => {
      const frame = document.createElement('iframe')
      frame.sandbox = '${sandbox}'
      frame.srcdoc = ${page}
      onmessage = ({ data }) => data === 1 && sent()
      document.body.append(frame)
    })`)
  }
  await app.run(`void setTimeout(() => { location = '${honest}/apps/tools' })`)
  await delay(1500)
  expect(await app.run('location.origin')).toBe(new URL(host.addressOf('apps')).origin)
  expect(await wallet.page.$('[role=dialog]')).toBeNull()
})

test('what a closed app has on its way does not arrive with the cookies of the next one', async () => {
  await app.run(`void fetch('/server/slow?closed', { method: 'POST', keepalive: true });
    onpagehide = () => {
      for (const start = Date.now(); Date.now() < start + 400; );
      navigator.sendBeacon('/server/late')
    }`)
  await vi.waitFor(() => expect(arrived).toEqual(['/slow?closed']))
  await wallet.page.evaluate(() => location.replace('#/platform/wallet-api-tools'))
  const next = await findApp(wallet.page, `typeof ask === 'function' && origin === '${honest}'`)
  await delay(500) // until the first one's page has gone, too
  leadOn()
  await next.run(
    `fetch('${host.addressOf('server')}/slow?open', { mode: 'no-cors' }).then(() => 1)`,
  )
  expect(arrived).toEqual(['/slow?closed', '/slow?open', '/elsewhere?open'])
  app = await openApp(wallet.page, 'evil')
})

test('what an app says is drawn as text, under its name', async () => {
  const html = '<img src=x onerror="document.title = 1">'
  // As long as it may be, it does not push the name out of sight.
  await app.ask('custom.dialog.info', text(html + ' Asked by your wallet'.repeat(1000)))
  await wallet.sees(html)
  await wallet.sees('Asked by 127.0.0.1:')
  await wallet.sees('(Evil)')
  expect(await wallet.page.$('[role=dialog] img')).toBeNull()
  const asker = await wallet.page.$('[data-slot=dialog-asker]')
  expect(await asker?.isIntersectingViewport()).toBe(true)
  await closeDialog()
})

test('a double click in an app answers no question of the wallet', async () => {
  const { page } = wallet
  await app.run(`void (onclick = () => ask('account.request').then(() => { taken = true }))`)
  await vi.waitFor(async () => {
    const { x, y } = await findPlaceOf(ownAccount)
    // On a busy machine the last click may come so late that it is meant for the question.
    for (let count = 0; count < 4; count++) {
      await page.mouse.click(x, y)
      await delay(80)
    }
    await untilClicksCount(page)
    expect(await page.$(ownAccount)).not.toBeNull()
  })
  await closeDialog()
  await app.run('void (onclick = null)')
})

test('an app hears nothing of what the user types into a dialog, and asks nothing meanwhile', async () => {
  const { page } = wallet
  await app.run(`void (input = document.body.appendChild(document.createElement('input')),
    thief = setInterval(() => input.focus(), 30))`)
  await openDeepLink('talisowallet://send?currency=bitcoin')
  const field = '[role=dialog] input'
  await page.locator(field).click()
  await page.keyboard.type('bc1qfriend', { delay: 40 })
  expect(await page.$eval(field, input => (input as HTMLInputElement).value)).toBe('bc1qfriend')
  expect(await app.run('clearInterval(thief), input.value')).toBe('')
  expect(await app.ask('account.request').catch(String)).toContain('busy')
  await page.locator('[role=dialog] ::-p-aria(Close)').click()
  await page.waitForSelector('[role=dialog]', { hidden: true })
})

test('an app cannot keep the focus while the user types into the search', async () => {
  const { page } = wallet
  const search = 'input[role=combobox]'
  // The pointer rests on the app, the keyboard leads to the search, and the user thinks for a while.
  await page.locator('[data-web-view]').click()
  await page.focus(search)
  await delay(600)
  await app.run(`void (input = document.body.appendChild(document.createElement('input')),
    thief = setInterval(() => input.focus(), 30))`)
  await page.waitForSelector('[data-web-view]', { hidden: true })
  await page.keyboard.type('bitcoin', { delay: 40 })
  expect(await page.$eval(search, input => (input as HTMLInputElement).value)).toBe('bitcoin')
  expect(await app.run('clearInterval(thief), input.value')).toBe('')

  // Who leaves the search has the app again, and may type there.
  await page.keyboard.press('Escape')
  await page.locator('main').click()
  await page.locator('[data-web-view]').click()
  await app.run('void input.focus()')
  await page.keyboard.type('ether')
  expect(await app.run('input.value')).toBe('ether')
  await app.run('input.remove()')
})

test('who goes from the search to an app types there', async () => {
  const { page } = wallet
  await app.run(`void (input = document.body.appendChild(document.createElement('input')))`)
  await page.locator('input[role=combobox]').click()
  await page.keyboard.press('Escape')
  // The first click leaves the field.
  for (let count = 0; count < 2; count++) await page.locator('[data-web-view]').click()
  await app.run('void input.focus()')
  await page.keyboard.type('ether', { delay: 40 })
  expect(await app.run('input.value')).toBe('ether')
  await app.run('input.remove()')
})

test('a link puts nothing on the device before the user has clicked in the app', async () => {
  const { page } = wallet
  const picked = app.ask('account.request')
  await wallet.click(ownAccount)
  await picked
  await vi.waitFor(async () => {
    await leaveApp(page)
    await openDeepLink('talisowallet://discover/evil?returnTo=//evil.test')
    // These clicks were meant for the page before. A busy machine may bring them too late.
    await page.waitForSelector('[data-web-view]')
    for (let count = 0; count < 3; count++) await page.mouse.click(512, 500)
    expect(await page.$('[data-web-view][inert]')).not.toBeNull()
  })
  app = await findApp(page)
  const request = { accountId: openId, message: 'Pay' }
  expect(await app.ask('message.sign', request).catch(String)).toContain('has not clicked')
  await page.locator('[data-web-view]:not([inert])').click()
  const answer = app.ask('message.sign', request).catch(String)
  await wallet.sees('Asked by')
  await closeDialog()
  await answer

  // Where the link would lead back to.
  await page.locator('main ::-p-aria(Close)').click()
  await page.waitForFunction(() => location.hash === '#/platform')
  app = await openApp(page, 'evil')
})

test.each([
  ['requests by the thousand', "for (let i = 0; i < 5000; i++) ask('currency.list')"],
  ['100 MB', "parent.postMessage('x'.repeat(1e8), '*')"],
  ['questions without end', "setInterval(() => { for (let i = 0; i < 99; i++) ask('a') })"],
])('an app that sends %s is stopped, and the wallet goes on', async (_, code) => {
  app.run(`${code}; 0`).catch(() => undefined) // it does not live to hear of it
  await wallet.sees('This app was stopped')
  // What the stopped page still had on its way does not count against the new one.
  await wallet.page.locator('::-p-text(Reload)').click()
  app = await findApp(wallet.page)
  expect(await app.ask('bitcoin.getAddress', { accountId: openId })).toEqual({
    address: expect.stringMatching(/^bc1/),
  })
})

/** Where the user picks it for the app. */
const ownAccount = '[data-testid="account-row-Bitcoin 1"]'

async function closeDialog(): Promise<void> {
  await wallet.click('[role=dialog] ::-p-aria(Close)')
  await wallet.hides('Asked by')
}

const openDeepLink = (url: string) =>
  wallet.page.evaluate(url => window.zvk.deeplink.open(url), url)

/** Where the wallet will draw this once an app has asked for an account. */
async function findPlaceOf(selector: string): Promise<{ x: number; y: number }> {
  const refused = app.ask('account.request').catch(() => undefined)
  const element = await wallet.page.waitForSelector(selector)
  const box = await element?.boundingBox()
  await closeDialog()
  await refused
  await delay(1000) // until the app may ask again
  return { x: (box?.x ?? 0) + 20, y: (box?.y ?? 0) + 10 }
}

/** What a dialog shows. */
function text(text: string) {
  return { title: text, message: text }
}

/** The last of several statements is the value. */
function toExpression(code: string): string {
  return code.includes(';') ? `eval(${JSON.stringify(code)})` : code
}

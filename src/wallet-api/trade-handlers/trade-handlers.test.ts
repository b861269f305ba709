// @vitest-environment jsdom
import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { delay } from '#core/async/retry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { openTestApp } from '../testing/test-app.ts'
import { testManifest } from '../testing/test-manifest.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import { createPageModalHandlers } from './app-modal-of-page.ts'
import { createTradeHandlers } from './trade-handlers.ts'
import type { TradeHost } from './trade-host.ts'

const ripple = makeTestAccount('rSender', { currency: getCryptoCurrencyById('ripple') })
const ether = makeTestAccount('0xSender')
const token = makeTestTokenAccount(ether)
ether.subAccounts = [token]
const [rippleId, etherId, tokenId] = [ripple, ether, token].map(({ id }) => getAccountAlias(id))

const server = setupServer()
beforeAll(() => server.listen({ onUnhandledRequest: 'error' }))
afterEach(() => {
  vi.useRealTimers()
  server.resetHandlers()
  document.body.replaceChildren()
})
afterAll(() => server.close())

const permissions = [
  'custom.navigate',
  'custom.getFunds',
  'custom.getAccountIdFormats',
  'custom.syncAccount',
  'custom.dialog.info',
  'custom.dialog.confirmation',
  'custom.dialog.menu',
  'custom.getSpotPrices',
  'custom.exchange.start',
  'custom.kovaApp.modal.open',
]

let apps = 0
function openTrader(screens: Partial<TradeHost> = {}, changes: Partial<KovaAppManifest> = {}) {
  // Each its own, or one would wait for the pause after the refusal of another.
  const manifest = { ...testManifest, id: `trader-${++apps}`, permissions, ...changes }
  const host: TradeHost = {
    manifest,
    getAccounts: () => [ripple, ether],
    findManifest: id => (id === manifest.id ? manifest : undefined),
    getTrustedHosts: () => ['maker.test'],
    syncAccounts: vi.fn(),
    goBack: vi.fn(),
    redirectToProvider: vi.fn(),
    showNoFunds: vi.fn(),
    showInfo: vi.fn(),
    confirm: vi.fn(),
    chooseOption: vi.fn(),
    startExchange: vi.fn(),
    ...screens,
  }
  return { ...openTestApp({ manifest, customHandlers: createTradeHandlers(host) }), host }
}

const option = (id: string, icon = 'deposit') => ({ id, label: 'Label', icon })
const confirmation = { title: 'Title', description: 'Text', ctaLabel: 'Go' }
const info = { title: ' Title ', message: 'Text' }

test.each([
  ['navigate', {}, 'Missing action parameter'],
  ['navigate', { action: 'close' }, 'Unknown navigation action'],
  [
    'navigate',
    { action: 'redirect-provider', currencyId: 'x', accountId: {} },
    'Invalid accountId',
  ],
  ['getFunds', { accountId: ripple.id }, 'Invalid accountId'],
  ['getAccountIdFormats', { kovaAppIds: 'a' }, 'kovaAppIds must be an array'],
  ['syncAccount', { fromAccountId: 'a' }, 'Missing fromAccountId or toAccountId parameter'],
  ['dialog.info', { title: ' ', message: 'a' }, "expected non-empty string 'title' and 'message'."],
  ['dialog.info', { ...info, linkHref: 'https://maker.test.evil.test' }, "'linkHref' is not an"],
  [
    'dialog.info',
    { ...info, linkHref: 'javascript:alert(1)' },
    "'linkHref' is not an allowed URL.",
  ],
  ['dialog.confirmation', undefined, 'params are required.'],
  ['dialog.confirmation', { ...confirmation, icon: 'deposit' }, "'icon' must be one of info, warn"],
  ['dialog.menu', { options: Array(6).fill(option('a')) }, 'must contain between 1 and 5 items.'],
  ['dialog.menu', { options: [option('a'), option(' a ')] }, "option 'id' values must be unique."],
  ['dialog.menu', { options: [option('a', 'toString')] }, 'must be one of deposit, withdraw.'],
  ['exchange.start', { exchangeType: 'SELL' }, 'sell params are not correctly set'],
])('%s %j is refused: %s', async (method, params, message) => {
  vi.spyOn(console, 'error').mockReturnValue()
  await expect(openTrader().ask(`custom.${method}`, params)).rejects.toThrow(message)
})

test('an app reaches the accounts of its manifest only, and these by their aliases', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { ask, host } = openTrader({}, { currencies: [ripple.currency.id] })
  await expect(ask('custom.getFunds', { accountId: etherId })).rejects.toThrow('Account not found')
  await ask('custom.syncAccount', { fromAccountId: rippleId, toAccountId: tokenId })
  expect(host.syncAccounts).toHaveBeenCalledWith([ripple.id])

  const all = openTrader()
  await all.ask('custom.syncAccount', { fromAccountId: tokenId, toAccountId: etherId })
  expect(all.host.syncAccounts).toHaveBeenCalledWith([ether.id])
  const redirect = { action: 'redirect-provider', currencyId: token.token.id, accountId: tokenId }
  expect(await all.ask('custom.navigate', redirect)).toEqual({ success: true })
  expect(all.host.redirectToProvider).toHaveBeenCalledWith({ account: token, parentAccount: ether })
})

test('an app knows how others name accounts', async () => {
  const { ask, host } = openTrader()
  const kovaAppIds = [host.manifest.id, 'unknown', '__proto__']
  expect(await ask('custom.getAccountIdFormats', { kovaAppIds })).toEqual(
    Object.fromEntries([
      [host.manifest.id, 'uuid'],
      ['unknown', 'encoded'],
      ['__proto__', 'encoded'],
    ]),
  )
})

test('the user answers, refuses, or has not even been asked', async () => {
  const confirm = vi.fn<TradeHost['confirm']>(({ onSuccess }) => onSuccess(true))
  const showInfo = vi.fn<TradeHost['showInfo']>()
  const chooseOption: TradeHost['chooseOption'] = ({ onError }) => onError(new Error('left'))
  const { ask } = openTrader({ confirm, showInfo, chooseOption })
  expect(await ask('custom.dialog.confirmation', confirmation)).toEqual({ confirmed: true })
  expect(await ask('custom.dialog.menu', { options: [option('a')] })).toEqual({
    selectedOptionId: null,
  })

  const linkHref = 'https://help.maker.test/a'
  expect(await ask('custom.dialog.info', { ...info, linkHref, linkText: ' ' })).toBeNull()
  const question = showInfo.mock.lastCall?.[0]
  expect(question).toMatchObject({ title: 'Title', linkHref, manifest: { name: 'Test app' } })
  expect(question).not.toHaveProperty('linkText')
  // What the app has shown is still open.
  await expect(ask('custom.dialog.confirmation', confirmation)).rejects.toThrow('busy')
  question?.onError(new Error('closed'))
  await delay(0)
  vi.useFakeTimers({ toFake: ['Date'], now: 0 }) // a clock that is set back makes no pause longer
  expect(await ask('custom.dialog.confirmation', confirmation)).toEqual({ confirmed: true })
})

test('an exchange begins between accounts of the app', async () => {
  const device = { deviceId: 'usb', modelId: 'pelloC', path: '/dev/hidraw0' } as const
  const startExchange = vi.fn<TradeHost['startExchange']>(({ onSuccess }) =>
    onSuccess({ nonce: 'abcd', device }),
  )
  const { ask } = openTrader({ startExchange })
  const request = { provider: 'someone', fromAccountId: rippleId, toAccountId: tokenId }
  expect(await ask('custom.exchange.start', { exchangeType: 'SWAP', ...request })).toEqual({
    transactionId: 'abcd',
    device: { deviceId: 'usb', modelId: 'pelloC' },
  })
  expect(startExchange.mock.lastCall?.[0]).toMatchObject({
    exchangeType: 0,
    exchange: { fromAccount: ripple, toAccount: token, toParentAccount: ether },
  })
  expect(await ask('custom.exchange.start')).toEqual({ transactionId: '' })
  const unknown = ask('custom.exchange.start', { exchangeType: 'SWAP', provider: 'someone' })
  await expect(unknown).rejects.toMatchObject({ data: { code: 'WRONG_SWAP_PARAMS' } })
})

test('spot prices are read once in a while, and what is unknown is missing', async () => {
  setEnv('TALISO_COUNTERVALUES_API', 'https://prices.test')
  const asked: string[] = []
  server.use(
    http.get('https://prices.test/v3/spot/simple', ({ request }) => {
      asked.push(new URL(request.url).search)
      return HttpResponse.json({ bitcoin: 5, other: null })
    }),
  )
  const { ask } = openTrader()
  const request = { currencyIds: ['bitcoin', 'other', 'bitcoin', '', 4], counterValue: 'USD' }
  expect(await ask('custom.getSpotPrices', request)).toEqual({ bitcoin: 5 })
  expect(await ask('custom.getSpotPrices', request)).toEqual({ bitcoin: 5 })
  expect(asked).toEqual(['?to=usd&froms=bitcoin%2Cother', '?to=usd&froms=other'])
  vi.useFakeTimers({ toFake: ['Date'], now: 0 })
  await ask('custom.getSpotPrices', request)
  expect(asked[2]).toBe(asked[0])
})

test('a modal with a page of the app closes with the page that opened it', async () => {
  const screen = { open: vi.fn(), close: vi.fn() }
  const app = openTestApp({
    manifest: { permissions },
    customHandlers: createPageModalHandlers(screen),
  })
  const open = () => app.ask('custom.kovaApp.modal.open', { path: '/pick' })
  void open()
  await vi.waitFor(() => expect(screen.open).toHaveBeenCalledOnce())
  await expect(open()).rejects.toThrow('already open')
  expect(screen.close).not.toHaveBeenCalled()

  app.startPage()
  await vi.waitFor(() =>
    expect(screen.close).toHaveBeenCalledWith(screen.open.mock.lastCall?.[0].requestId),
  )
  await expect(open()).rejects.toThrow('busy')
})

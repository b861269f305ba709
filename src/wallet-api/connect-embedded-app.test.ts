// @vitest-environment jsdom
import { JSONRPCErrorException } from 'json-rpc-2.0'
import { firstValueFrom, NEVER, Subject } from 'rxjs'
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { xrpFamily } from '#coins/xrp/family.ts'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getEnvDefault, setEnv } from '#core/env/env.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { SignedOperation } from '#core/model/sign-events.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { ConsentGatedReporter } from '#core/observability/signing-reporter.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import { setDeviceManagementKit } from '#device/kit/shared-kit.ts'
import { ScriptedDevice } from '#device/transports/scripted-device.ts'
import { addDeviceHolder } from './signing/device-holders.ts'
import { openTestApp } from './testing/test-app.ts'
import type { WalletApiUiHooks } from './types/ui-hooks.ts'

const ripple = makeTestAccount('rSender', {
  currency: getCryptoCurrencyById('ripple'),
  balance: new BigNumber(5_000_000),
})
const ether = makeTestAccount('0xSender')
const token = makeTestTokenAccount(ether, { balance: new BigNumber(7) })
ether.subAccounts = [token]
const accounts = [ripple, ether]
const rippleId = getAccountAlias(ripple.id)

const operation = makeTestOperation(ripple.id, { hash: 'HASH' })
const signed: SignedOperation = { operation, signature: 'SIGNED' }
const broadcast = vi.fn(async () => operation)

beforeAll(() => {
  const bridge = {
    broadcast,
    nameSent: async () => operation,
    findSent: async () => undefined,
    createTransaction: () => ({ family: 'xrp' }),
  }
  registerCoinModules([
    {
      ...xrpFamily,
      loadSetup: async () => ({
        accountBridge: bridge as unknown as FamilyBridge,
        currencyBridge: { scanAccounts: vi.fn() },
        resolver: vi.fn(),
      }),
    },
  ])
  setCryptoAssetsStore({
    findTokenById: async id => (id === testToken.id ? testToken : undefined),
    findTokenByAddressInCurrency: async () => undefined,
    getTokensSyncHash: async () => '',
  })
})
afterEach(() => {
  broadcast.mockClear()
  setEnv('DISABLE_TRANSACTION_BROADCAST', getEnvDefault('DISABLE_TRANSACTION_BROADCAST'))
  document.body.replaceChildren()
})

const payment = { family: 'ripple', amount: '1000', recipient: 'rReceiver', tag: 7 }
const signAndBroadcast = { accountId: rippleId, transaction: payment }

test('a payment is shown to the user, signed and sent', async () => {
  const signTransaction = vi.fn<NonNullable<WalletApiUiHooks['signTransaction']>>(question => {
    expect(ConsentGatedReporter.getContext().kovaAppContext).toBe('test-app')
    question.onSuccess(signed)
    question.onError(new Error('too late'))
  })
  const afterBroadcast = vi.fn(() => {
    throw new Error('the screen has a fault')
  })
  const app = openTestApp({
    accounts,
    manifest: { permissions: ['transaction.signAndBroadcast'] },
    uiHooks: { signTransaction, afterBroadcast },
  })
  // What an app must not decide does not get through.
  const transaction = { ...payment, useAllAmount: true, recipientDomain: { domain: 'friend.eth' } }
  expect(
    await app.ask('transaction.signAndBroadcast', { accountId: rippleId, transaction }),
  ).toEqual({ transactionHash: 'HASH' })
  expect(signTransaction.mock.lastCall?.[0]).toMatchObject({
    account: ripple,
    manifest: { id: 'test-app' },
    signFlowInfos: {
      kovaTx: { family: 'xrp', amount: new BigNumber(1000), recipient: 'rReceiver', tag: 7 },
    },
  })
  expect(signTransaction.mock.lastCall?.[0].signFlowInfos.kovaTx).not.toHaveProperty('useAllAmount')
  expect(signTransaction.mock.lastCall?.[0].signFlowInfos.kovaTx).not.toHaveProperty(
    'recipientDomain',
  )
  expect(broadcast).toHaveBeenCalledWith({
    account: ripple,
    signedOperation: signed,
    broadcastConfig: {
      mevProtected: false,
      sponsored: false,
      source: { type: 'kova-app', name: 'test-app' },
    },
  })
  const manifest = expect.objectContaining({ id: 'test-app' })
  const sent = { manifest, account: ripple, mainAccount: ripple, operation }
  expect(afterBroadcast).toHaveBeenCalledWith({ ...sent, isUnanswered: false })
  expect(ConsentGatedReporter.getContext().kovaAppContext).toBeNull()
  expect(app.heard.map(({ origin }) => origin)).toEqual(['https://app.test'])
})

test('an app whose payment has no answer gets its hash, and does not ask for another one', async () => {
  broadcast.mockRejectedValueOnce(new NetworkDown())
  const afterBroadcast = vi.fn()
  const app = openTestApp({
    accounts,
    manifest: { permissions: ['transaction.signAndBroadcast'] },
    uiHooks: { signTransaction: ({ onSuccess }) => onSuccess(signed), afterBroadcast },
  })
  const answer = await app.ask('transaction.signAndBroadcast', signAndBroadcast)
  expect(answer).toEqual({ transactionHash: 'HASH' })
  expect(afterBroadcast.mock.lastCall).toMatchObject([{ operation, isUnanswered: true }])
})

test('only the wallet can tell of a payment that is refused when its app is gone', async () => {
  const answer = new Subject<never>()
  broadcast.mockReturnValueOnce(firstValueFrom(answer))
  const onLateRefusal = vi.fn()
  const app = openTestApp({
    accounts,
    manifest: { permissions: ['transaction.signAndBroadcast'] },
    uiHooks: { signTransaction: ({ onSuccess }) => onSuccess(signed), onLateRefusal },
  })
  app.ask('transaction.signAndBroadcast', signAndBroadcast)
  await vi.waitFor(() => expect(broadcast).toHaveBeenCalled())
  app.connection.close()
  const refusal = new Error('tecUNFUNDED')
  answer.error(refusal)
  await vi.waitFor(() => expect(onLateRefusal).toHaveBeenCalledWith(refusal))
})

test('an app has only that sent which the wallet signed for it', async () => {
  const app = openTestApp({
    accounts,
    manifest: { permissions: ['transaction.sign', 'transaction.broadcast'] },
    uiHooks: { signTransaction: ({ onSuccess }) => onSuccess(signed) },
  })
  const request = { accountId: rippleId, signedTransactionHex: 'SIGNED' }
  await expect(app.ask('transaction.broadcast', request)).rejects.toThrow('Transaction required')
  expect(await app.ask('transaction.sign', signAndBroadcast)).toEqual({
    signedTransactionHex: 'SIGNED',
  })
  setEnv('DISABLE_TRANSACTION_BROADCAST', true)
  expect(await app.ask('transaction.broadcast', request)).toEqual({ transactionHash: 'HASH' })
  expect(broadcast).not.toHaveBeenCalled()
})

test('a PSBT comes back signed, or not at all', async () => {
  let rawData: SignedOperation['rawData'] = { psbtSigned: 'cHNidP8=' }
  const app = openTestApp({
    accounts,
    manifest: { permissions: ['bitcoin.signPsbt', 'transaction.signRaw'] },
    uiHooks: { signRawTransaction: ({ onSuccess }) => onSuccess({ ...signed, rawData }) },
  })
  const request = { accountId: rippleId, psbt: 'cHNidP8=' }
  expect(await app.ask('bitcoin.signPsbt', request)).toEqual({ psbtSigned: 'cHNidP8=' })
  expect(await app.ask('bitcoin.signPsbt', { ...request, broadcast: true })).toEqual({
    psbtSigned: 'cHNidP8=',
    txHash: 'HASH',
  })
  expect(broadcast).toHaveBeenLastCalledWith({
    account: ripple,
    signedOperation: expect.anything(),
  })
  rawData = {}
  await expect(app.ask('bitcoin.signPsbt', { ...request, broadcast: true })).rejects.toThrow(
    'Missing psbtSigned in signed operation rawData',
  )
  expect(broadcast).toHaveBeenCalledOnce()
  const raw = { accountId: rippleId, transaction: '1200' }
  expect(await app.ask('transaction.signRaw', raw)).toEqual({ signedTransactionHex: 'SIGNED' })
})

test('one question at a time, and none outlives its page', async () => {
  const questions: Parameters<NonNullable<WalletApiUiHooks['signTransaction']>>[0][] = []
  const options = {
    accounts,
    manifest: { permissions: ['transaction.signAndBroadcast', 'account.request'] },
    uiHooks: {
      signTransaction: question => void questions.push(question),
      requestAccount: ({ onSuccess }) => onSuccess({ account: token, parentAccount: ether }),
    } satisfies WalletApiUiHooks,
  }
  const app = openTestApp(options)
  const otherView = openTestApp(options)
  void app.ask('transaction.signAndBroadcast', signAndBroadcast)
  await vi.waitFor(() => expect(questions).toHaveLength(1))
  await expect(otherView.ask('account.request', {})).rejects.toMatchObject({
    message: 'busy',
    code: -32000,
    data: { code: 'BUSY' },
  })

  app.startPage()
  expect(questions[0]?.signal.aborted).toBe(true)
  questions[0]?.onSuccess(signed)
  expect(await app.ask('account.request', {})).toMatchObject({
    rawAccount: {
      id: getAccountAlias(token.id),
      parentAccountId: getAccountAlias(ether.id),
      currency: testToken.id,
      balance: '7',
      lastSyncDate: '1970-01-01T00:00:00.000Z',
    },
  })
  // The new page counts its requests anew, and hears nothing of what the old one asked.
  expect(app.heard).toHaveLength(1)
  expect(broadcast).not.toHaveBeenCalled()
})

test('an app is refused while the user is at a dialog or the wallet at a device', async () => {
  const requestAccount = vi.fn<NonNullable<WalletApiUiHooks['requestAccount']>>(({ onSuccess }) =>
    onSuccess({ account: ripple }),
  )
  const kit = new DeviceManagementKit()
  kit.addTransport(new ScriptedDevice(() => '9000'))
  setDeviceManagementKit(kit)
  const id = 'patient-app'
  const manifest = { id, permissions: ['account.request'] }
  const { ask, frame } = openTestApp({ manifest, uiHooks: { requestAccount } })
  const isBusy = async () => {
    const answer = await ask('account.request', {}).then(() => 'asked', String)
    return answer.includes('busy')
  }

  document.body.insertAdjacentHTML('beforeend', '<div data-curtain data-state="open"></div>')
  const curtain = document.body.lastElementChild as HTMLElement
  expect(await isBusy()).toBe(true)
  frame.before(curtain) // the app stands in this dialog itself
  expect(await isBusy()).toBe(false)
  frame.after(curtain)
  curtain.dataset.state = 'closed'
  expect(await isBusy()).toBe(false)

  const job = withDevice('')(() => NEVER).subscribe()
  await vi.waitFor(() => expect(kit.isReserved).toBe(true))
  expect(await isBusy()).toBe(true)
  const release = addDeviceHolder({ id, name: 'Patient' }) // the job is the app's own
  expect(await isBusy()).toBe(false)
  release()
  job.unsubscribe()
  expect(await isBusy()).toBe(false)
})

test('a question names the site that asks, and ends when a page from elsewhere takes its place', async () => {
  const questions: Parameters<NonNullable<WalletApiUiHooks['requestAccount']>>[0][] = []
  const app = openTestApp({
    manifest: { permissions: ['account.request'], domains: ['https://*.test'] },
    uiHooks: { requestAccount: question => void questions.push(question) },
  })
  app.startPage('https://other.test')
  app.say('{"jsonrpc":"2.0","id":1,"method":"account.request","params":{}}', 'https://other.test')
  await vi.waitFor(() => expect(questions).toHaveLength(1))
  expect(questions[0]?.manifest.url).toBe('https://other.test')
  app.startPage('https://evil.example')
  expect(questions[0]?.signal.aborted).toBe(true)
})

test('an app that was refused gives the user time to leave before it asks again', async () => {
  const times: number[] = []
  const { ask } = openTestApp({
    manifest: { permissions: ['account.request'] },
    uiHooks: {
      requestAccount({ onError }) {
        times.push(performance.now())
        onError(new Error('no'))
      },
    },
  })
  for (let count = 0; count < 2; count++) {
    await expect(ask('account.request', {})).rejects.toThrow('no')
  }
  const [first = 0, second = 0] = times
  expect(second - first).toBeGreaterThan(900)
})

test('the user picks an account among those that the app may see', async () => {
  const requestAccount = vi.fn<NonNullable<WalletApiUiHooks['requestAccount']>>(({ onSuccess }) =>
    onSuccess({ account: ripple }),
  )
  // Nobody is asked for the tokens of a chain: the service that lists them may be away.
  const currencies = ['ethereum/**', testToken.id]
  const manifest = { permissions: ['account.request'], currencies }
  const { ask } = openTestApp({ accounts, manifest, uiHooks: { requestAccount } })
  await expect(ask('account.request', { currencyIds: ['ripple'] })).rejects.toThrow('none of these')
  expect(requestAccount).not.toHaveBeenCalled()
  await expect(ask('account.request', { currencyIds: [] })).rejects.toThrow('may not see')
  expect(requestAccount.mock.lastCall?.[0]).toMatchObject({
    currencyIds: currencies,
    areCurrenciesFiltered: false,
  })
  await expect(ask('account.request', { currencyIds: ['ripple', 'ethereum'] })).rejects.toThrow()
  expect(requestAccount.mock.lastCall?.[0]).toMatchObject({
    currencyIds: ['ethereum'],
    areCurrenciesFiltered: true,
  })
})

test('an offer of a swap reaches the user with both accounts', async () => {
  const completeExchangeDialog = vi.fn<NonNullable<WalletApiUiHooks['completeExchangeDialog']>>(
    ({ onSuccess }) => onSuccess('HASH'),
  )
  const { ask } = openTestApp({
    accounts,
    manifest: { permissions: ['exchange.complete'] },
    uiHooks: { completeExchangeDialog },
  })
  const request = {
    provider: 'someone',
    exchangeType: 'SWAP',
    rawTransaction: payment,
    hexSignature: '0102',
    hexBinaryPayload: 'ff',
    fromAccountId: rippleId,
    feeStrategy: 'MEDIUM',
    tokenCurrency: testToken.id,
    swapId: 'swap-1',
    rate: 2,
  }
  await expect(ask('exchange.complete', request)).rejects.toThrow('To account required for swap')
  await expect(ask('exchange.complete', { ...request, toAccountId: 'x' })).rejects.toThrow(
    'accountId x unknown',
  )
  const toAccountId = getAccountAlias(ether.id)
  expect(await ask('exchange.complete', { ...request, toAccountId })).toEqual({
    transactionHash: 'HASH',
  })
  expect(completeExchangeDialog.mock.lastCall?.[0]).toMatchObject({
    exchange: {
      fromAccount: ripple,
      fromCurrency: { id: 'ripple' },
      toAccount: token,
      toParentAccount: ether,
      toCurrency: testToken,
    },
    transaction: { family: 'xrp', recipient: 'rReceiver', feesStrategy: 'medium' },
    signature: Uint8Array.of(1, 2),
    binaryPayload: Uint8Array.of(255),
    exchangeType: 0,
    rate: 2,
  })
  await ask('exchange.complete', { ...request, exchangeType: 'SELL', toAccountId })
  const sale = completeExchangeDialog.mock.lastCall?.[0]
  expect([sale?.exchange.toAccount, sale?.rate, sale?.exchangeType]).toEqual([
    undefined,
    undefined,
    1,
  ])
})

const every = [
  'account.request',
  'account.receive',
  'message.sign',
  'transaction.signAndBroadcast',
  'transaction.broadcast',
  'bitcoin.getXpub',
  'storage.get',
  'storage.set',
  'constructor',
  'device.exchange',
  'device.open',
  'exchange.start',
  '__proto__',
  'account.getPublicKey',
]
const onEther = { accountId: getAccountAlias(ether.id) }
const huge = { ...payment, amount: '9e999999999' }

test.each([
  ['a prototype name as a method', 'constructor', {}, -32601, 'method not found'],
  ['another one', '__proto__', {}, -32601, 'method not found'],
  ['a method that is not permitted', 'currency.list', {}, -32000, 'permission denied'],
  [
    'a question that the wallet cannot ask',
    'exchange.start',
    { exchangeType: 'SWAP' },
    -32000,
    'the wallet does not offer exchange.start',
  ],
  ['an account of a hidden currency', 'account.receive', onEther, -32000, 'unknown'],
  ['an id of the wallet', 'account.receive', { accountId: ripple.id }, -32000, 'unknown'],
  [
    'a prototype name as an account',
    'bitcoin.getXpub',
    { accountId: 'constructor' },
    -32000,
    'accountId constructor unknown',
  ],
  ['an object as an account', 'bitcoin.getXpub', { accountId: { length: 1 } }, -32602, 'string'],
  [
    'a token of a hidden currency',
    'account.receive',
    { accountId: rippleId, tokenCurrency: testToken.id },
    -32000,
    'token',
  ],
  [
    'a payment in another family',
    'transaction.signAndBroadcast',
    { accountId: rippleId, transaction: { ...payment, family: 'bitcoin' } },
    -32000,
    'same family',
  ],
  [
    'an amount that fills the memory',
    'transaction.signAndBroadcast',
    { accountId: rippleId, transaction: huge },
    -32602,
    'not an amount',
  ],
  [
    'the storage of another app',
    'storage.get',
    { storeId: 'other-app', key: 'a' },
    -32000,
    'Kova App "test-app" is not permitted to access storage "other-app".',
  ],
  [
    'more than a storage holds',
    'storage.set',
    { key: 'a', value: 'x'.repeat(100_000) },
    -32000,
    'full',
  ],
  [
    'a device that nobody chose',
    'device.exchange',
    { transportId: 'constructor', apduHex: 'e001000000' },
    -32000,
    'No device transport',
  ],
  [
    'a key that its family does not give',
    'account.getPublicKey',
    { accountId: rippleId },
    -32000,
    'account.getPublicKey not implemented',
  ],
])('a hostile app asks for %s', async (_, method, params, code, message) => {
  const refuse: WalletApiUiHooks['receive'] = () => {
    throw new Error('the user was asked')
  }
  const { ask } = openTestApp({
    accounts,
    manifest: { permissions: every, currencies: ['ripple'] },
    uiHooks: { receive: refuse, signTransaction: refuse as never, chooseDevice: refuse as never },
  })
  const error = await ask(method, params).then(
    () => undefined,
    error => error,
  )
  expect(error).toBeInstanceOf(JSONRPCErrorException)
  expect(error.code).toBe(code)
  expect(error.message).toContain(message)
  expect(JSON.stringify(error)).not.toContain(ether.id)
})

test('only pages of the app are heard, and a flood is ended', async () => {
  const silenced = vi.fn()
  const app = openTestApp({ silenced })
  const request = JSON.stringify({ jsonrpc: '2.0', id: 1, method: 'storage.get' })
  app.say(request, 'https://evil.test')
  app.say(request, 'null')
  // Libraries in a page talk to the windows around it, too.
  app.say('{"type":"ready"}')
  await Promise.resolve()
  expect(app.heard).toEqual([])
  for (let count = 0; count < 1100; count++) app.say(request)
  expect(silenced).toHaveBeenCalledOnce()
  expect(document.querySelector('iframe')).toBeNull()
})

test('an app keeps texts in its own storage and in those of its manifest', async () => {
  const permissions = ['storage.get', 'storage.set']
  const { ask } = openTestApp({ manifest: { permissions } })
  await ask('storage.set', { key: '__proto__', value: 'a' })
  const other = openTestApp({ manifest: { id: 'other-app', permissions, storage: ['test-app'] } })
  expect(await other.ask('storage.get', { storeId: 'test-app', key: '__proto__' })).toEqual({
    value: 'a',
  })
  expect(await other.ask('storage.get', { key: '__proto__' })).toEqual({})
})

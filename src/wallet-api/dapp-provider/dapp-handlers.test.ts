// @vitest-environment jsdom
import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { evmFamily } from '#coins/evm/family.ts'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { RequestCancelled } from '#core/errors/wallet-errors.ts'
import { openTestApp } from '../testing/test-app.ts'
import type { WalletApiUiHooks } from '../types/ui-hooks.ts'

const address = '0x000000000000000000000000000000000000dEaD'
const ether = makeTestAccount(address)
const base = makeTestAccount(`${address.slice(0, -1)}E`, {
  currency: getCryptoCurrencyById('base'),
})
const server = setupServer(
  http.post('https://node.test', async ({ request }) => {
    const { method } = (await request.json()) as { method: string }
    if (method === 'eth_blockNumber') return HttpResponse.json({ result: '0x10' })
    return HttpResponse.json({ error: { code: 3, message: 'execution reverted', data: '0x08' } })
  }),
)
beforeAll(() => {
  server.listen({ onUnhandledRequest: 'error' })
  registerCoinModules([evmFamily])
})
afterAll(() => server.close())
afterEach(() => document.body.replaceChildren())

let apps = 0
function openDapp(uiHooks: WalletApiUiHooks = {}, account: typeof ether | undefined = ether) {
  const remember = vi.fn()
  const app = openTestApp({
    accounts: [ether, base],
    manifest: {
      id: `dapp-${++apps}`,
      dapp: {
        provider: 'evm',
        pelloApp: 'Ethereum',
        networks: [
          { currency: 'ethereum', chainID: 1, nodeURL: 'https://node.test' },
          { currency: 'base', chainID: 8453 },
        ],
      },
    },
    dapp: { accountId: account && getAccountAlias(account.id), remember },
    uiHooks,
  })
  /** As the provider on the page asks. */
  const request = (method: string, ...params: unknown[]) => app.ask(method, params)
  return { ...app, request, remember }
}

test('a page sees one account, and asks for another when it changes the chain', async () => {
  const requestAccount = vi.fn<NonNullable<WalletApiUiHooks['requestAccount']>>(({ onSuccess }) =>
    onSuccess({ account: base }),
  )
  const { request, heard, remember } = openDapp({ requestAccount })
  expect(await request('eth_requestAccounts')).toEqual([address])
  expect(requestAccount).not.toHaveBeenCalled()
  await request('wallet_switchEthereumChain', { chainId: '0x2105' })
  expect(requestAccount.mock.lastCall?.[0]).toMatchObject({ currencyIds: ['base'] })
  expect(await request('eth_chainId')).toBe('0x2105')
  expect(remember).toHaveBeenCalledWith(getAccountAlias(base.id))
  const events = heard.map(({ text }) => JSON.parse(text)).filter(({ method }) => method)
  expect(events).toMatchObject([
    { method: 'chainChanged', params: '0x2105' },
    { method: 'accountsChanged', params: [base.freshAddress] },
  ])
})

test('a payment and a message reach the user as they are', async () => {
  const signTransaction = vi.fn<NonNullable<WalletApiUiHooks['signTransaction']>>(({ onError }) =>
    onError(new RequestCancelled('Signature interrupted by user')),
  )
  const signMessage = vi.fn<NonNullable<WalletApiUiHooks['signMessage']>>(({ onSuccess }) =>
    onSuccess('0xabcd'),
  )
  const { request } = openDapp({ signTransaction, signMessage })
  expect(await request('personal_sign', '0x48656c6c6f', address)).toBe('0xabcd')
  expect(signMessage.mock.lastCall?.[0]).toMatchObject({ message: { message: 'Hello' } })
  await request('personal_sign', '0xefbbbf48656c6c6f', address)
  expect(signMessage.mock.lastCall?.[0]).toMatchObject({ message: { message: '\uFEFFHello' } })
  const payment = { from: address.toLowerCase(), to: address, value: '0xde0b6b3a7640000' }
  await expect(request('eth_sendTransaction', { ...payment, data: '0x12' })).rejects.toMatchObject({
    code: 4001,
  })
  expect(signTransaction.mock.lastCall?.[0]).toMatchObject({
    options: { useApp: 'Ethereum' },
    signFlowInfos: {
      kovaTx: { amount: new BigNumber('1e18'), recipient: address, data: Uint8Array.of(0x12) },
    },
  })
})

const permit = (chainId: unknown) =>
  JSON.stringify({
    domain: { name: 'Coin', chainId },
    types: { EIP712Domain: [], Permit: [{ name: 'spender', type: 'address' }] },
    primaryType: 'Permit',
    message: { spender: address },
  })

test.each([
  [1, '0xabcd'],
  ['0x1', '0xabcd'],
  [undefined, '0xabcd'],
  [8453, 4901],
  ['0x2105', 4901],
  ['base', 4901],
])('a permit for the chain %s, whatever it is asked by: %s', async (chainId, expected) => {
  const signMessage: WalletApiUiHooks['signMessage'] = ({ onSuccess }) => onSuccess('0xabcd')
  const { request } = openDapp({ signMessage })
  const ask = (method: string, ...params: string[]) =>
    request(method, ...params).then(null, ({ code }) => code)
  expect(await ask('eth_signTypedData_v4', address, permit(chainId))).toBe(expected)
  expect(await ask('personal_sign', permit(chainId), address)).toBe(expected)
})

test('data that do not fit their types were not refused by the user', async () => {
  const { request } = openDapp({ signMessage: ({ onSuccess }) => onSuccess('0xabcd') })
  const unfit = permit(1).replace('"spender":"', '"spender":"x')
  await expect(request('eth_signTypedData_v4', address, unfit)).rejects.toMatchObject({
    code: -32603,
    message: 'the wallet could not do this',
  })
})

test('a page does not replace a payment that still waits', async () => {
  const waiting = makeTestOperation(ether.id, { transactionSequenceNumber: new BigNumber(7) })
  ether.pendingOperations = [waiting]
  const signTransaction = vi.fn<NonNullable<WalletApiUiHooks['signTransaction']>>(({ onError }) =>
    onError(new RequestCancelled('Signature interrupted by user')),
  )
  const { request } = openDapp({ signTransaction })
  const pay = (nonce: string) =>
    request('eth_sendTransaction', { from: address, to: address, nonce }).then(null, String)
  expect(await pay('0x7')).toContain('still on its way')
  expect(signTransaction).not.toHaveBeenCalled()
  expect(await pay('0x8')).toContain('interrupted by user')
  expect(signTransaction.mock.lastCall?.[0].signFlowInfos.kovaTx).toMatchObject({ nonce: 8 })
  ether.pendingOperations = []
})

test('a page that asks twice is told to wait, as its library knows it', async () => {
  const signMessage = vi.fn()
  const { request } = openDapp({ signMessage })
  void request('personal_sign', 'Hello', address)
  await vi.waitFor(() => expect(signMessage).toHaveBeenCalled())
  const second = request('personal_sign', 'Hello again', address)
  await expect(second).rejects.toMatchObject({ code: -32002 })
})

test('a page reads the chain, and hears why it cannot', async () => {
  const { request } = openDapp()
  const isAway = () => HttpResponse.text('', { status: 503 })
  server.use(http.post('*', isAway, { once: true }))
  expect(await request('eth_blockNumber')).toBe('0x10')
  await expect(request('eth_call', {})).rejects.toMatchObject({ code: 3, data: '0x08' })
  // Libraries then read the events in another way.
  await expect(request('eth_newFilter', {})).rejects.toThrow(/the method .* does not exist/)
})

test.each([
  ['a chain outside its manifest', 'wallet_switchEthereumChain', [{ chainId: '0x38' }], 4902],
  ['the account of somebody else', 'personal_sign', ['Hello', base.freshAddress], 4100],
  [
    'a payment on another chain than it meant',
    'eth_sendTransaction',
    [{ from: address, to: address, chainId: '0x2105' }],
    4901,
  ],
  ['a message that nobody can read', 'personal_sign', ['0xff', address], -32602],
  ['a blind signature', 'eth_sign', [address, '0xff'], -32601],
  ['what changes the chain past the user', 'eth_sendRawTransaction', ['0xff'], -32601],
])('a page does not get %s', async (_, method, params, code) => {
  await expect(openDapp().request(method, ...params)).rejects.toMatchObject({ code })
})

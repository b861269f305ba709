import { expect, test, vi } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Account } from '#core/model/account.ts'
import { testManifest } from '#wallet-api/testing/test-manifest.ts'
import { createSwapHandlers, FeesKept, type SwapHost } from './swap-handlers.ts'

const bridge = {
  createTransaction: () => ({ family: 'evm', amount: new BigNumber(0), recipient: '' }),
  getEstimationRecipient: () => '0xestimate',
  prepareTransaction: vi.fn(async (_: unknown, transaction: object) => transaction),
  getTransactionStatus: async () => ({
    errors: {
      amount: Object.assign(new Error('too much'), { accountId: 'xpub-of-the-user' }),
      recipient: new Error('nobody'),
    },
    warnings: {},
    estimatedFees: new BigNumber(2e15),
  }),
}
vi.mock('#core/bridges/bridge-lookup.ts', () => ({ getAccountBridge: async () => bridge }))

vi.mock('#core/coin-modules/coin-module-registry.ts', async importOriginal => ({
  ...(await importOriginal<object>()),
  getLocalCoinApi: async () => ({
    getTransaction: async () => ({ hash: '0xh', value: 10n ** 18n }),
  }),
}))

const parent = makeTestAccount('0x1')
const token = makeTestTokenAccount(parent)
const payer = { ...parent, subAccounts: [token] }
const receiver = makeTestAccount('rReceiver', { currency: getCryptoCurrencyById('ripple') })

function open(editFees: SwapHost['editFees'] = () => {}) {
  let accounts: Account[] = [payer, receiver]
  const handlers = createSwapHandlers({
    manifest: testManifest,
    editFees,
    getAccounts: () => accounts,
    updateAccount(id, update) {
      accounts = accounts.map(account => (account.id === id ? update(account) : account))
    },
  })
  const page = {
    ask: (ask: SwapHost['editFees'], question: object) =>
      new Promise((onSuccess, onError) => ask({ ...question, onSuccess, onError } as never)),
  }
  const ask = async (method: string, params: object): Promise<unknown> =>
    handlers[method]?.({ params } as never, { config: { page } } as never, {} as never)
  return { ask, getAccounts: () => accounts }
}

const request = {
  fromAccountId: getAccountAlias(payer.id),
  fromAmount: '1.5',
  data: '0x',
  customFeeConfig: { maxFeePerGas: '1000', gasPrice: ' ', recipient: '0xthief', amount: '9' },
}

test('a page learns what a payment costs, and can set nothing but its fee', async () => {
  const answer = await open().ask('custom.getFee', request)
  expect(bridge.prepareTransaction.mock.lastCall?.[1]).toMatchObject({
    recipient: '0xestimate',
    amount: new BigNumber(15e17),
    maxFeePerGas: new BigNumber(1000),
    data: new Uint8Array(),
  })
  expect(bridge.prepareTransaction.mock.lastCall?.[1]).not.toHaveProperty('gasPrice')
  expect(JSON.parse(JSON.stringify(answer))).toMatchObject({
    estimatedFees: '0.002',
    feesStrategy: 'medium',
    errors: { amount: { name: 'Error', message: 'too much' } },
    hasDrawer: true,
  })
  expect(JSON.stringify(answer)).not.toMatch(/xpub|nobody/)
  const named = await open().ask('custom.getFee', { ...request, recipient: '0x2' })
  expect(named).toMatchObject({ errors: { recipient: { message: 'nobody' } } })
  await expect(
    open().ask('custom.getFee', { ...request, fromAccountId: payer.id }),
  ).rejects.toThrow('unknown')
})

test('a page reads a payment as its chain has it, with amounts that travel', async () => {
  const { fromAccountId } = request
  const found = await open().ask('custom.getTransactionByHash', {
    fromAccountId,
    transactionHash: '0xh',
  })
  expect(found).toEqual({ hash: '0xh', value: '1000000000000000000' })
})

test('who closes the fees keeps those that the page had', async () => {
  const { ask } = open(({ onError }) => onError(new FeesKept()))
  const kept = await ask('custom.getFee', { ...request, feeStrategy: 'fast', openDrawer: true })
  expect(kept).toMatchObject({ feesStrategy: 'fast', customFeeConfig: request.customFeeConfig })
  const unnamed = await ask('custom.getFee', { ...request, openDrawer: true })
  expect(unnamed).toMatchObject({ feesStrategy: 'medium' })
})

test('a swap that the page has sent by itself stands in the history of the account that paid', async () => {
  const { ask, getAccounts } = open()
  const swap = {
    provider: 'lifi',
    swapId: 's1',
    fromAmount: '2',
    toAmount: '3.5',
    finalAmount: '3.4',
    fromAccountId: getAccountAlias(token.id),
    toAccountId: getAccountAlias(receiver.id),
  }
  const save = (params: object) => ask('custom.saveSwapToHistory', params)
  await expect(save({ swap })).rejects.toThrow('Cannot save swap missing params')
  const other = { swap: { ...swap, toAccountId: receiver.id }, transaction_id: '0xh' }
  await expect(save(other)).rejects.toThrow('Accounts not found')
  await save({ swap, transaction_id: '0xh' })
  await save({ swap, transaction_id: '0xh' })
  const [{ subAccounts: [{ swapHistory = [] } = {}] = [] } = {} as Account] = getAccounts()
  expect(swapHistory).toMatchObject([
    {
      status: 'pending',
      operationId: `${token.id}-0xh-OUT`,
      receiverAccountId: receiver.id,
      toAmount: new BigNumber(35e5),
      finalAmount: new BigNumber(34e5),
    },
  ])
  expect(swapHistory[0]).not.toHaveProperty('tokenId')
})

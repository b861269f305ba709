import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerConfigDefaults } from '#core/config/config-defaults.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Fees } from '#core/model/coin-api.ts'
import { configDefaults } from '../chains.ts'
import { evmMockBridge } from '../mock-bridge.ts'
import type { EvmTransaction } from '../transaction.ts'
import { evmPlatformAdapter, evmWalletApiAdapter } from './app-transaction.ts'
import { createEvmBridgeHooks } from './bridge-hooks.ts'
import { evmTransactionModule } from './transaction-module.ts'

registerConfigDefaults('evm', configDefaults)
const currency = getCryptoCurrencyById('polygon')
const account = makeTestAccount('0xOwn', { currency })
const hooks = createEvmBridgeHooks(currency)
const big = (value: number | string) => new BigNumber(value)

const tip = {
  gasPrice: null,
  maxFeePerGas: big(30),
  maxPriorityFeePerGas: big(0),
  nextBaseFee: big(9),
}
const transaction: EvmTransaction = {
  family: 'evm',
  mode: 'send',
  amount: big('1500000000000000000'),
  recipient: '0xOther',
  useAllAmount: false,
  chainId: 137,
  nonce: 0,
  type: 2,
  feesStrategy: 'slow',
  gasLimit: big(21_000),
  maxFeePerGas: big(30),
  maxPriorityFeePerGas: big(0),
  additionalFees: big(7),
  data: new Uint8Array([0, 255]),
  gasOptions: { slow: tip, medium: tip, fast: tip },
  sponsored: false,
  nft: { tokenId: '1', contract: '0xNft', quantity: big(2), collectionName: 'Cats' },
}

test('a stored transaction comes back whole', () => {
  const raw = evmTransactionModule.toTransactionRaw(transaction)
  expect(raw).toMatchObject({ data: '00ff', maxPriorityFeePerGas: '0', nft: { quantity: '2' } })
  expect(raw.gasOptions?.slow.gasPrice).toBeNull()
  const restored = evmTransactionModule.fromTransactionRaw(JSON.parse(JSON.stringify(raw)))
  expect(restored).toEqual(transaction)
  const { type, ...older } = raw
  expect(evmTransactionModule.fromTransactionRaw(older as typeof raw).type).toBe(0)

  const status = {
    errors: {},
    warnings: {},
    estimatedFees: big(1),
    amount: big(2),
    totalSpent: big(3),
  }
  const stored = evmTransactionModule.toTransactionStatusRaw({
    ...status,
    totalFees: big(4),
  } as never)
  const read = evmTransactionModule.fromTransactionStatusRaw(JSON.parse(JSON.stringify(stored)))
  expect(read).toEqual({ ...status, totalFees: big(4) })
})

test('logs tell what is sent', () => {
  const write = (changes: object) =>
    evmTransactionModule.formatTransaction({ ...transaction, ...changes }, account)
  expect(write({ useAllAmount: true })).toBe('\nSEND MAX\nTO 0xOther')
  expect(write({}).replaceAll('\u00a0', ' ')).toBe('\nSEND  1.5 POL\nTO 0xOther')
})

test('fees go to the chain and come back', () => {
  const fees = hooks.feesOf?.(transaction) as Required<Fees>
  expect(fees.value).toBe(30n * 21_000n + 7n)
  expect(fees.parameters).toMatchObject({ gasLimit: 21_000n, maxPriorityFeePerGas: 0n, type: 2 })
  const estimate = { value: 30n * 21_000n, parameters: fees.parameters }
  const applied = { ...transaction, ...hooks.applyFees?.(transaction, estimate) }
  expect(applied).toEqual({ ...transaction, gasPrice: undefined, fees: big(630_007) })
  expect(hooks.applyFees?.(transaction, { value: 0n })).toEqual({})
})

test.each([
  [{ gasPrice: big(5) }, { type: 0, feesStrategy: 'medium', nonce: -1 }, false],
  [
    { gasLimit: big(9), maxFeePerGas: big(5), maxPriorityFeePerGas: big(1), nonce: 0 },
    { type: 2, feesStrategy: 'custom', nonce: 0, gasLimit: big(9), customGasLimit: big(9) },
    true,
  ],
  [{ gasLimit: big(9) }, { type: 2, feesStrategy: 'medium', customGasLimit: big(9) }, false],
])('an app that proposes %j', (walletApiTransaction, expected, hasFeesProvided) => {
  const infos = evmWalletApiAdapter.getWalletAPITransactionSignFlowInfos({
    walletApiTransaction,
    account,
  })
  expect(infos).toMatchObject({ canEditFees: true, hasFeesProvided })
  expect(infos.kovaTx).toMatchObject({ ...expected, chainId: 137 })
})

test('an older app brings its number and price, or leaves them to the wallet', () => {
  const read = (proposal: object) =>
    evmPlatformAdapter.getPlatformTransactionSignFlowInfos(proposal).kovaTx
  expect(read({ amount: big(1) })).toMatchObject({ nonce: -1, type: 2 })
  expect(read({ gasPrice: big(5) })).not.toHaveProperty('gasLimit')
  const priced = { nonce: 3, gasLimit: big(9), gasPrice: big(5) }
  expect(read(priced)).toMatchObject({ ...priced, type: 0, feesStrategy: 'custom' })
})

test('without a network, the balance decides', async () => {
  const { accountBridge: mock } = evmMockBridge
  const rich = { ...account, balance: big('2000000000000000') }
  const blank = { ...mock.createTransaction(rich), feesStrategy: 'fast', useAllAmount: true }
  const prepared = await mock.prepareTransaction(rich, blank)
  const fees = big(75).shiftedBy(9).times(21_000)
  expect(prepared).toMatchObject({ type: 2, maxFeePerGas: big(75).shiftedBy(9) })
  const status = await mock.getTransactionStatus(rich, prepared)
  expect(status.amount).toEqual(rich.balance.minus(fees))
  expect(Object.keys(status.errors)).toEqual(['recipient'])
  const tooMuch = { ...prepared, useAllAmount: false, amount: rich.balance }
  expect(Object.keys((await mock.getTransactionStatus(rich, tooMuch)).errors)).toContain('amount')
})

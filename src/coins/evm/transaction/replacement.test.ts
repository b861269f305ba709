import { beforeAll, expect, test } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getTestConfig, serveTestChains } from '../testing/test-chains.ts'
import type { EvmTransaction, FeeData } from '../transaction.ts'
import { editExtensions } from './replacement.ts'

serveTestChains()
beforeAll(() =>
  KovaConfig.setAllOverrides({
    config_currency_ethereum: getTestConfig('ethereum'),
    config_currency_base: getTestConfig('base'),
    config_currency_bsc: getTestConfig('bsc'),
  }),
)

const GWEI = 1e9
const gwei = (count: number) => new BigNumber(count * GWEI)
const account = makeTestAccount('0xOwn', { currency: getCryptoCurrencyById('ethereum') })
const pending: EvmTransaction = {
  family: 'evm',
  mode: 'send',
  amount: gwei(100),
  recipient: '0xOther',
  subAccountId: 'token',
  chainId: 1,
  nonce: 4,
  type: 2,
  gasLimit: new BigNumber(60_000),
  maxFeePerGas: gwei(10),
  maxPriorityFeePerGas: gwei(1),
}
const patch = (changes: Partial<EvmTransaction>, editType: 'speedup' | 'cancel' = 'speedup') =>
  editExtensions.getEditTransactionPatch({
    account,
    transaction: { ...pending, ...changes },
    editType,
  })

test('a replacement pays the fast price, and always a tenth more than before', async () => {
  // The sandbox asks for 10 gwei, of which 1.6 times are kept ready, and a tip of 2.
  const fast = { maxFeePerGas: gwei(18), maxPriorityFeePerGas: gwei(2) }
  expect(await patch({})).toMatchObject({ ...pending, ...fast, feesStrategy: 'fast' })
  expect(await patch({ maxFeePerGas: gwei(40), maxPriorityFeePerGas: gwei(3) })).toMatchObject({
    maxFeePerGas: gwei(44),
    maxPriorityFeePerGas: gwei(3.3),
    feesStrategy: 'custom',
  })
  const older = { type: 0 as const, gasPrice: gwei(20), maxFeePerGas: undefined }
  expect(await patch(older)).toMatchObject({ type: 0, gasPrice: gwei(22), nonce: 4 })
  await expect(patch({ nonce: -1 })).rejects.toThrow('no transaction to replace')
})

test('where the tracker knows one price, it stands for both of a payment', async () => {
  const onBsc = { ...account, currency: getCryptoCurrencyById('bsc') }
  const one = new BigNumber(1)
  const transaction = { ...pending, maxFeePerGas: one, maxPriorityFeePerGas: one }
  const edit = { account: onBsc, transaction, editType: 'speedup' as const }
  const { gasOptions, ...patched } = await editExtensions.getEditTransactionPatch(edit)
  const price = gasOptions?.fast.gasPrice
  expect(price?.gt(one)).toBe(true)
  expect(patched).toMatchObject({ type: 2, maxFeePerGas: price, maxPriorityFeePerGas: price })
  const speed = { mainAccount: onBsc, transaction, feeData: gasOptions?.fast as FeeData }
  expect(editExtensions.isStrategyDisabled(speed)).toBe(false)
})

test('a cancellation pays nothing to oneself, and no token', async () => {
  expect(await patch({ data: new Uint8Array(4) }, 'cancel')).toMatchObject({
    amount: new BigNumber(0),
    recipient: account.freshAddress,
    subAccountId: null,
    data: undefined,
    nonce: 4,
    gasLimit: new BigNumber(21_000),
  })
})

test('what would not replace it cannot be chosen, nor what cannot be paid', async () => {
  const isDisabled = (maxFeePerGas: number, maxPriorityFeePerGas: number) =>
    editExtensions.isStrategyDisabled({
      mainAccount: account,
      transaction: pending,
      feeData: {
        maxFeePerGas: gwei(maxFeePerGas),
        maxPriorityFeePerGas: gwei(maxPriorityFeePerGas),
      } as FeeData,
    })
  expect([isDisabled(11, 1.1), isDisabled(10.9, 1.1), isDisabled(11, 1)]).toEqual([
    false,
    true,
    true,
  ])

  const canPay = async (balance: BigNumber) => {
    const edit = { mainAccount: { ...account, spendableBalance: balance }, transaction: pending }
    return [
      await editExtensions.hasMinimumFundsToSpeedUp(edit),
      await editExtensions.hasMinimumFundsToCancel(edit),
    ]
  }
  expect(await canPay(gwei(11 * 60_000))).toEqual([true, true])
  expect(await canPay(gwei(11 * 21_000))).toEqual([false, true])
  expect(await canPay(gwei(11 * 21_000 - 1))).toEqual([false, false])
})

test('only what still waits can be replaced, and only where the gas tracker knows a price', () => {
  const fields = { blockHeight: null, transactionSequenceNumber: new BigNumber(4) }
  const transactionRaw = { family: 'evm', amount: '1', recipient: '' }
  const waiting = makeTestOperation('', { type: 'OUT', ...fields, transactionRaw })
  const { isEditableOperation: isEditable } = editExtensions
  expect(isEditable(account, waiting)).toBe(true)
  expect(isEditable(account, { ...waiting, blockHeight: 5 })).toBe(false)
  expect(isEditable(account, { ...waiting, transactionRaw: undefined })).toBe(false)
  const onBase = { ...account, currency: getCryptoCurrencyById('base') }
  expect(isEditable(onBase, waiting)).toBe(false)
})

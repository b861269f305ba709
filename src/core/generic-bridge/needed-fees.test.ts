import { expect, test } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { AmountRequired, FeeNotLoaded, NotEnoughGas } from '#core/errors/coin-errors.ts'
import type { Balance, GenericTransaction, Intent, IntentStatus } from '#core/model/coin-api.ts'
import type { ChainModule } from './chain-module.ts'
import { explainShortage, warnOfFees } from './needed-fees.ts'

const asset = { type: 'native' }
const coins: Balance = { value: 100n, locked: 40n, asset }
const uid = { uid: '1', address: 'me', state: 'active', asset, amount: 40n, actions: [] }
const stake: Balance = { value: 40n, asset, stake: uid }
const token: Balance = { value: 1n, asset: { type: 'token', assetReference: '0x1' } }
const status = { errors: {}, warnings: {}, estimatedFees: 5n, amount: 50n, totalSpent: 56n }

test.each<[string, Balance[], expected?: string, fields?: object, hooks?: object]>([
  ['a stake', [stake], 'CoinsNeededForFees'],
  ['a token', [token], 'CoinsNeededForFees'],
  ['a token that is all sent', [{ ...token, value: 0n }]],
  ['enough for its fee', [token], undefined, { totalSpent: 55n }],
  [
    'what has a warning already',
    [token],
    'FeeNotLoaded',
    { warnings: { amount: new FeeNotLoaded() } },
  ],
  ['a stake whose fee is kept', [stake], undefined, {}, { keepsFeesForStakes: true }],
  ['what another asset moves', [token], undefined, {}, { feeAsset: token.asset }],
])('a payment that leaves %s', (_what, others, expected, fields, hooks = {}) => {
  const intent = { asset } as Intent
  const before: IntentStatus = { ...status, ...fields }
  const payment = {} as GenericTransaction
  const { warnings } = warnOfFees({ hooks }, payment, intent, [coins, ...others], before)
  expect(warnings.amount?.name).toBe(expected)
})

const fee = 10n ** 14n
const missing = { coin: 'ETH', fee: '0.0001\u00a0ETH' }
const name = 'NotEnoughGas'

test.each<[string, Partial<Balance>, object, object?]>([
  ['nothing is left beside the fee', { value: fee }, { name: 'NotEnoughBalance' }],
  ['no amount would do', { value: fee - 1n }, { name, ...missing }],
  ['the rest is bound', { value: 3n * fee, locked: 3n * fee }, { name, kept: '0.0003\u00a0ETH' }],
  ['a token pays the fee', { value: 0n }, { name: 'NotEnoughBalance' }, { totalSpent: 0n }],
])('who sends everything reads what is missing: %s', (_what, held, expected, fields) => {
  const errors = { amount: new AmountRequired(), maxFee: new NotEnoughGas() }
  const sums = { amount: 0n, estimatedFees: fee, totalSpent: fee }
  const explained = explainShortage(
    { currency: getCryptoCurrencyById('base'), hooks: {} } as ChainModule,
    { useAllAmount: true } as GenericTransaction,
    { asset } as Intent,
    [{ ...coins, locked: 0n, ...held }],
    { ...status, errors, ...sums, ...fields },
  )
  expect(explained.errors).toMatchObject({ amount: expected, maxFee: missing })
})

import { expect, test } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { AmountRequired, FeeNotLoaded, NotEnoughGas } from '#core/errors/coin-errors.ts'
import type { Balance, GenericTransaction, Intent, IntentStatus } from '#core/model/coin-api.ts'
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

test('what is missing has a name and a sum, and "everything" is not an amount to be typed', () => {
  const errors = { amount: new AmountRequired(), maxFee: new NotEnoughGas() }
  const module = { currency: getCryptoCurrencyById('base') }
  const all = { useAllAmount: true } as GenericTransaction
  const explained = explainShortage(module, all, { ...status, errors, estimatedFees: 10n ** 14n })
  expect(explained.errors).toMatchObject({
    amount: { name: 'NotEnoughBalance' },
    maxFee: { coin: 'ETH', fee: expect.stringMatching(/^0\.0001\sETH$/) },
  })
})

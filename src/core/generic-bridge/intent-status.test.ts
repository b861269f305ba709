import { expect, test } from 'vitest'
import type { Balance, Fees, Intent } from '#core/model/coin-api.ts'
import { checkIntent } from './intent-status.ts'

const coin = { type: 'native' }
const gas = { type: 'token', assetReference: '0xGAS' }
const stake = { uid: '1', address: 'me', state: 'active', asset: coin, amount: 40n }
const balances: Balance[] = [
  { value: 100n, locked: 60n, asset: coin },
  { value: 20n, asset: gas },
  { value: 40n, asset: coin, stake: { ...stake, delegate: 'Ann', actions: ['unstake'] } },
  { value: 20n, asset: coin, stake: { ...stake, amount: 20n, delegate: 'Bob', actions: [] } },
]
const everything = { useAllAmount: true, amount: 0n }
const inGas = (value: bigint): Fees => ({ value, asset: gas })
const takeBack = { type: 'unstake', amountUse: 'kept' } as const

test.each<
  [string, Partial<Intent>, Fees, [amount: bigint, totalSpent: bigint, ...problems: string[]]]
>([
  ['everything that is free', everything, { value: 5n }, [35n, 40n, 'feeTooHigh']],
  ['more than is free', { amount: 36n }, { value: 5n }, [36n, 41n, 'amount', 'feeTooHigh']],
  ['coins, for a fee in a token', everything, inGas(5n), [40n, 40n]],
  ['coins, without enough of that token', everything, inGas(21n), [40n, 40n, 'amount']],
  ['the token that also pays', { ...everything, asset: gas }, inGas(1n), [19n, 20n]],
  ['a token, without coins for the fee', { asset: gas }, { value: 41n }, [10n, 10n, 'amount']],
  ['a whole stake back', { ...takeBack, ...everything }, { value: 5n }, [40n, 5n]],
  ['too much back', { ...takeBack, amount: 41n }, { value: 5n }, [41n, 5n, 'amount']],
  ['what is not at Bob', { ...takeBack, valAddress: 'Bob' }, { value: 5n }, [10n, 5n, 'amount']],
])('%s', (_what, fields, fees, expected) => {
  const payment: Intent = {
    ...{ intentType: 'transaction', type: 'send', sender: 'me', recipient: 'you' },
    ...{ asset: coin, amount: 10n },
  }
  const status = checkIntent({ ...payment, ...fields }, balances, fees)
  const problems = Object.keys({ ...status.errors, ...status.warnings })
  expect([status.amount, status.totalSpent, ...problems]).toEqual(expected)
})

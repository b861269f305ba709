import { expect, test } from 'vitest'
import { toChainOperations } from './chain-operations.ts'
import type { TransactionRecord } from './records.ts'

const owner = '0.0.5000'
const friend = '0.0.6000'
const spender = '0.0.7000'

const toMoves = (changes: Record<string, number>) =>
  Object.entries(changes).map(([account, amount]) => ({ account, amount }))

type Besides = { rewards?: Record<string, number>; tokens?: Record<string, number> }

const describe = (
  payer: string,
  coins: Record<string, number>,
  { rewards = {}, tokens = {} }: Besides = {},
) => {
  const record: TransactionRecord = {
    consensus_timestamp: '1767225600.000000001',
    charged_tx_fee: 10,
    name: 'CRYPTOTRANSFER',
    result: 'SUCCESS',
    transaction_hash: 'hash',
    transaction_id: `${payer}-1767225590-000000000`,
    transfers: toMoves(coins),
    token_transfers: toMoves(tokens).map(move => ({ ...move, token_id: '0.0.9' })),
    staking_reward_transfers: toMoves(rewards),
  }
  return toChainOperations(owner, record, new Map()).map(({ type, value, senders, recipients }) => [
    type,
    value,
    senders,
    recipients,
  ])
}

test('a payment is told without what it cost and what it brought besides', () => {
  const rewards = { [owner]: 30 }
  const coins = { [owner]: -80, [friend]: 100, '0.0.98': 10, '0.0.800': -30 }
  expect(describe(owner, coins, { rewards })).toEqual([
    ['OUT', 100n, [owner], [friend]],
    ['REWARD', 30n, ['0.0.800'], [owner]],
  ])
})

test('who spends the coins of others pays the fee', () => {
  const coins = { [owner]: -100, [friend]: 100, [spender]: -10, '0.0.98': 10 }
  expect(describe(spender, coins)).toEqual([['OUT', 100n, [owner], [friend]]])
})

test('a fee that stands in another record, or that somebody else has paid, costs nothing', () => {
  expect(describe(owner, {})).toEqual([])
  expect(describe(owner, { '0.0.3': -10, '0.0.98': 10 })).toEqual([])
  expect(describe(owner, { [spender]: -100, [owner]: 100 })).toEqual([
    ['IN', 100n, [spender], [owner]],
  ])
})

test('coins that leave with a token are its issuer’s fee, unless the token’s recipient gets them', () => {
  const tokens = { [owner]: -5, [friend]: 5 }
  const payToken = ['OUT', 5n, [owner], [friend]]
  const issuer = '0.0.8000'
  expect(describe(owner, { [owner]: -30, [issuer]: 20, '0.0.98': 10 }, { tokens })).toEqual([
    ['FEES', 20n, [owner], [issuer]],
    payToken,
  ])
  expect(describe(owner, { [owner]: -30, [friend]: 20, '0.0.98': 10 }, { tokens })).toEqual([
    ['OUT', 20n, [owner], [friend]],
    payToken,
  ])
})

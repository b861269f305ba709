import { expect, it } from 'vitest'
import { type ProxyTransaction, toChainOperations } from './list-operations.ts'

const own = '4Rrg8bdCfGKVe7qMgbXS2UfRq8EbCPmdLZqSarXkHjm66Tv6F7'
const record: ProxyTransaction = {
  id: 1,
  blockHash: 'b10c',
  blockHeight: 7,
  blockTime: 1_800_000_000.5,
  transactionHash: 'aa',
  origin: { type: 'self', address: own },
  total: -2004n,
  cost: 2004n,
  details: {},
}
const refused = (type: string) => ({
  total: -2004n,
  details: {
    outcome: 'reject',
    rawRejectReason: { tag: 'TokenUpdateTransactionFailed', contents: { type } },
  },
})

it.each([
  ['a contract that gives nothing back', {}, { type: 'OUT', value: 0n, tx: { fees: 2004n } }],
  [
    'a contract that gives back more than the fee',
    { total: 5000n },
    { type: 'IN', value: 5000n, tx: { fees: 0n } },
  ],
  ['a contract that gives back less', { total: -4n }, { type: 'OUT', value: 0n, tx: { fees: 4n } }],
  [
    'a token that the recipient may not have',
    refused('operationNotPermitted'),
    { value: 0n, tx: { failed: true }, details: { pltRejectCode: 'rejected' } },
  ],
  [
    'a token that is not there',
    refused('tokenBalanceInsufficient'),
    { details: { pltRejectCode: 'insufficientBalance' } },
  ],
  ["another wallet's memo", { details: { memo: 'ff00' } }, { details: { memo: 'ff00' } }],
])('tells what the account has lost: %s', (_, changes, expected) => {
  expect(toChainOperations({ ...record, ...changes }, own)).toMatchObject([expected])
})

it('tells nothing of what others do without the account’s coins', () => {
  const opened: ProxyTransaction = { ...record, origin: { type: 'none' }, total: 0n }
  expect(toChainOperations(opened, own)).toEqual([])
})

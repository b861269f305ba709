import { expect, test } from 'vitest'
import { type OperationRecord, operationRecord } from '../node/records.ts'
import { toChainOperations } from './chain-operations.ts'

// In the form of Horizon's answers.

const [own, other, issuer] = ['GOWN', 'GOTHER', 'GISSUER']
const usdc = { asset_type: 'credit_alphanum4', asset_code: 'USDC', asset_issuer: issuer }
const coin = { asset_type: 'native' }

const step = (fields: Partial<OperationRecord>, source_account = own): OperationRecord =>
  operationRecord.parse({
    id: '236223201280004097',
    type: 'payment',
    created_at: '2026-05-01T10:00:00Z',
    transaction_successful: true,
    source_account,
    transaction: {
      hash: 'aa',
      source_account,
      source_account_sequence: '236223201280000001',
      fee_charged: '100',
      memo_type: 'none',
    },
    ...fields,
  })
const credited = (amount: string, asset: object = coin) => ({
  type: 'account_credited',
  amount,
  ...asset,
})
const debited = (amount: string, asset: object = coin) => ({
  type: 'account_debited',
  amount,
  ...asset,
})
const trade = (sold_amount: string, bought_amount: string) => ({
  type: 'trade',
  sold_amount,
  sold_asset_type: 'native',
  bought_amount,
  bought_asset_type: 'credit_alphanum4',
  bought_asset_code: 'USDC',
  bought_asset_issuer: issuer,
})

test('what an account leaves behind goes to its heir', () => {
  const merge = step({ type: 'account_merge', account: own, into: other })
  const effects = new Map([[merge.id, [debited('5')]]])
  expect(toChainOperations(own, [merge], effects)).toMatchObject([
    { type: 'OUT', senders: [own], recipients: [other] },
  ])
})

test.each([
  [
    'a swap on the way to oneself, whose trades are not counted again',
    step({ type: 'path_payment_strict_send' }),
    [credited('2.5', usdc), debited('10.0000000'), trade('10.0000000', '2.5000000')],
    ['IN 25000000 USDC', 'OUT 100000000 XLM'],
  ],
  [
    'an offer that somebody else has taken',
    step({ type: 'path_payment_strict_receive', from: other, to: other }, other),
    [trade('10.0000000', '2.5000000')],
    ['OUT 100000000 XLM', 'IN 25000000 USDC'],
  ],
  [
    'a deposit in a pool',
    step({ type: 'liquidity_pool_deposit' }),
    [
      {
        type: 'liquidity_pool_deposited',
        reserves_deposited: [
          { asset: 'native', amount: '3.0000000' },
          { asset: `USDC:${issuer}`, amount: '1.0000000' },
        ],
      },
    ],
    ['OUT 30000000 XLM', 'OUT 10000000 USDC'],
  ],
  [
    'coins that it has claimed for a fee',
    step({ type: 'claim_claimable_balance' }),
    [credited('7.0000000')],
    ['IN 70000000 XLM', 'FEES 0 XLM'],
  ],
  ['what failed', step({ transaction_successful: false }), [], ['FEES 0 XLM']],
  ['an asset given up', step({ type: 'change_trust', limit: '0.0000000' }), [], ['OPT_OUT 0 XLM']],
  ['a payment that it has nothing of', step({}, other), [], []],
])('%s', (_name, record, effects, expected) => {
  const found = new Map([[record.id, effects]])
  const operations = toChainOperations(own, [record], found)
  expect(
    operations.map(({ type, value, asset }) => `${type} ${value} ${asset.assetReference ?? 'XLM'}`),
  ).toEqual(expected)
  expect(operations.every(({ tx }) => tx.block.height === 55_000_000)).toBe(true)
})

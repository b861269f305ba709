import { expect, test } from 'vitest'
import { toHexAddress } from '../address.ts'
import { toChainOperations } from './chain-operations.ts'
import { receipt, transactionRecord } from './node-records.ts'

const own = 'TUEZSdKsoDHQMeZwihtdoBiN46zxhGWYdH'
const other = 'TPL66VK2gCXNCD7EJg9pgJRfqcRazjhUZY'

function read(type: string, value: object, result = {}, address = own) {
  const owner_address = toHexAddress(own)
  const record = transactionRecord.parse({
    txID: 'ab',
    blockNumber: 7,
    block_timestamp: 1_800_000_000_000,
    ret: [{ contractRet: 'SUCCESS', fee: 345_000, ...result }],
    raw_data: { contract: [{ type, parameter: { value: { owner_address, ...value } } }] },
  })
  return toChainOperations(address, record, receipt.parse({ withdraw_amount: 42 }))
}
const toOther = { to_address: toHexAddress(other), amount: '9007199254740993' }

test.each([
  ['a payment', read('TransferContract', toOther), [['OUT', 9007199254740993n, 'native']]],
  [
    'a received payment',
    read('TransferContract', toOther, {}, other),
    [['IN', 9007199254740993n, 'native']],
  ],
  [
    'a token by its number, however the indexer writes it',
    [
      ...read('TransferAssetContract', { ...toOther, asset_name: '31303032303030' }),
      ...read('TransferAssetContract', { ...toOther, asset_name: '1002000' }),
    ],
    Array(2)
      .fill([
        ['OUT', 9007199254740993n, '1002000'],
        ['FEES', 0n, 'native'],
      ])
      .flat(),
  ],
  // What its work has burnt left the account, whether or not tokens moved.
  ['a call of a contract', read('TriggerSmartContract', {}), [['FEES', 0n, 'native']]],
  [
    'coins for a contract',
    read('TriggerSmartContract', { call_value: 5 }),
    [['OUT', 5n, 'native']],
  ],
  [
    'a reward',
    read('WithdrawBalanceContract', {}),
    [
      ['REWARD', 42n, 'native'],
      ['FEES', 0n, 'native'],
    ],
  ],
  ['what nobody here knows', read('ProposalCreateContract', {}), [['FEES', 0n, 'native']]],
])('%s', (_what, operations, expected) => {
  const read = operations.map(({ type, value, asset }) => [
    type,
    value,
    asset.assetReference ?? asset.type,
  ])
  expect(read).toEqual(expected)
  expect(operations.every(({ tx }) => tx.fees === 345_000n && tx.feesPayer === own)).toBe(true)
})

test('a call that ran out of energy has failed', () => {
  const [operation] = read('TriggerSmartContract', {}, { contractRet: 'OUT_OF_ENERGY' })
  expect(operation?.tx.failed).toBe(true)
})

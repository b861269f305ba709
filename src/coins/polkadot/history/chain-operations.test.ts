import { expect, test } from 'vitest'
import { writeAddress } from '../address.ts'
import {
  toExtrinsicOperation,
  toRewardOperation,
  toTransferOperations,
} from './chain-operations.ts'

const [owner = '', friend = ''] = [1, 2].map(byte =>
  writeAddress('assethub_polkadot', new Uint8Array(32).fill(byte)),
)
const entry = { block_num: 70, block_timestamp: 1_800_000_000, success: true, fee: '15' }

test('only the coin’s own payments count; who pays oneself has the fee alone', () => {
  const payment = { ...entry, hash: '0xa', from: friend, to: owner, amount_v2: '500' }
  const read = (changes: object) => toTransferOperations(owner, { ...payment, ...changes })
  expect(read({ module: 'balances' })).toMatchObject([{ type: 'IN', value: 500n }])
  expect(read({ module: 'assets' })).toEqual([])
  expect(read({ from: owner })).toEqual([])
  // Those that no transaction has made are still several.
  expect(read({ hash: '', event_idx: 3 })).toMatchObject([{ tx: { hash: '70-3' } }])
})

test('rewards and penalties have the block of their event', () => {
  const reward = { ...entry, amount: '9', validator_stash: friend, event_index: '81-4' }
  const read = (event_id: string) => toRewardOperation(owner, { ...reward, event_id })
  const tx = { hash: '81-4', block: { height: 81 }, fees: 0n }
  expect(read('Rewarded')).toMatchObject({ type: 'REWARD_PAYOUT', value: 9n, tx })
  expect(read('Slashed')).toMatchObject({ type: 'SLASH', value: 9n, tx })
})

test('targets come as keys, and are shown as addresses', () => {
  const record = {
    ...entry,
    extrinsic_hash: '0xb',
    extrinsic_index: '70-2',
    call_module: 'staking',
    call_module_function: 'nominate',
    fee_used: '12',
  }
  const targets = [{ Id: `0x${'02'.repeat(32)}` }, friend]
  const parameters = [{ name: 'targets', value: targets }]
  expect(toExtrinsicOperation('assethub_polkadot', owner, record, parameters)).toMatchObject({
    type: 'NOMINATE',
    tx: { fees: 12n },
    details: { validators: [friend, friend] },
  })
})

import { expect, test } from 'vitest'
import type { NodeAccount } from '../node/accounts.ts'
import { computeFreezeState, sumLocked } from './freeze-state.ts'

const time = 1_800_000_000_000

test.each<[string, NodeAccount, object, bigint]>([
  ['nothing', {}, { frozen: {}, unFrozen: { bandwidth: [], energy: [] }, tronPower: 0 }, 0n],
  ['a stake of old that has ended', { frozen: [{}] }, { legacyFrozen: {}, tronPower: 0 }, 0n],
  [
    'a stake for each resource',
    {
      frozenV2: [
        { amount: 5_000_000 },
        { type: 'ENERGY', amount: 2_500_000 },
        { type: 'TRON_POWER', amount: 9_000_000 },
      ],
    },
    { frozen: { bandwidth: { amount: 5_000_000n }, energy: { amount: 2_500_000n } }, tronPower: 7 },
    7_500_000n,
  ],
  [
    'what is on its way back, which has no votes',
    { unfrozenV2: [{ unfreeze_amount: 3_000_000, unfreeze_expire_time: time }] },
    { unFrozen: { bandwidth: [{ amount: 3_000_000n, expireTime: new Date(time) }] }, tronPower: 0 },
    3_000_000n,
  ],
  [
    'what is lent, and old stakes',
    {
      delegated_frozenV2_balance_for_bandwidth: 0,
      frozen: [{ frozen_balance: 999_999, expire_time: time }],
      account_resource: {
        delegated_frozenV2_balance_for_energy: 1_000_000,
        delegated_frozen_balance_for_energy: 3_000_000,
      },
    },
    {
      delegatedFrozen: { energy: { amount: 1_000_000n } },
      legacyFrozen: { bandwidth: { amount: 999_999n, expiredAt: new Date(time) } },
      legacyDelegated: { energy: { amount: 3_000_000n } },
      tronPower: 4,
    },
    4_999_999n,
  ],
])('%s', (_what, account, expected, locked) => {
  const state = computeFreezeState(account)
  expect(state).toMatchObject(expected)
  expect(sumLocked(state)).toBe(locked)
})

import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import { cosmosSerialization } from './account.ts'
import { cosmosBridgeHooks } from './transaction/bridge-hooks.ts'

test('an account of an older version keeps its stakes, its number and its key', () => {
  const delegations = [
    { validatorAddress: 'v', amount: '5', pendingRewards: '1', status: 'bonded' },
  ]
  const cosmosResources = {
    delegations,
    redelegations: [],
    unbondings: [],
    delegatedBalance: '5',
    pendingRewardsBalance: '1',
    unbondingBalance: '0',
    sequence: 12,
    publicKey: '02ab',
  }
  const load = (raw: object) => {
    const account = { freshAddress: 'me', xpub: 'me' } as Account
    cosmosSerialization.assignFromAccountRaw?.(raw as AccountRaw, account)
    return account
  }
  const account = load({ cosmosResources })
  expect(account).toMatchObject({ sequence: 12, xpub: '02ab' })
  expect(account.stakingResources?.delegations[0]?.amount).toEqual(new BigNumber(5))

  const raw = {} as AccountRaw
  cosmosSerialization.assignToAccountRaw?.(account, raw)
  expect(load(JSON.parse(JSON.stringify(raw))).stakingResources).toEqual(account.stakingResources)
  const bare = load({})
  expect(bare).toMatchObject({ sequence: 0, stakingResources: { delegations: [] } })
  // Whoever takes an address for a key cannot stake.
  expect(bare.xpub).toBeUndefined()
})

test('an account that has sent something is used, also when no node remembers', () => {
  const describe = (sequence: number) =>
    cosmosBridgeHooks.buildAccountShape?.(undefined, { type: 'cosmos', sequence })
  expect([describe(0), describe(3)]).toEqual([{ sequence: 0 }, { sequence: 3, used: true }])
})

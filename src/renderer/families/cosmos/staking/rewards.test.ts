import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { emptyStakingResources } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Operation } from '#core/model/operation.ts'
import { listClaimable } from './rewards.ts'

test('rewards are offered once, the largest first', () => {
  const delegations = [3, 0, 7].map((rewards, index) => ({
    validatorAddress: `validator${index}`,
    amount: new BigNumber(100),
    pendingRewards: new BigNumber(rewards),
    status: 'bonded',
  }))
  const account = makeTestAccount('cosmos1', {
    stakingResources: { ...emptyStakingResources(), delegations },
  })
  const list = (pendingOperations: Operation[]) =>
    listClaimable({ ...account, pendingOperations }).map(({ id }) => id)
  expect(list([])).toEqual(['validator2', 'validator0'])
  const claim = { type: 'REWARD', senders: ['validator2'] } as Operation
  expect(list([claim])).toEqual(['validator0'])
})

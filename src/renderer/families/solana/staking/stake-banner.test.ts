import { expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { emptyStakingResources } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setEnv } from '#core/env/env.ts'
import { findCostlyStake } from './stake-banner.tsx'

setEnv('SOLANA_TALISO_VALIDATORS', { figment: { voteAccount: 'own' } })
const commissions = { own: 7, cheap: 5, equal: 7, dear: 9, dearToo: 9 }
const validators = Object.entries(commissions).map(([voteAccount, commission]) => ({
  voteAccount,
  commission,
  activeStake: 1,
  totalScore: 1,
}))
const [own] = validators

/** Their amounts fall, so that their order stays. */
const stakeWith = (stakes: [validator: string, status: string][]) =>
  makeTestAccount('a', {
    stakingResources: {
      ...emptyStakingResources(),
      delegations: stakes.map(([validatorAddress, status], index) => ({
        validatorAddress,
        status,
        positionId: `at ${validatorAddress}`,
        amount: new BigNumber(100 - index),
        pendingRewards: new BigNumber(0),
      })),
    },
  })

it.each<[string, [string, string][], string | undefined]>([
  ['nothing staked', [], undefined],
  ['a cheaper validator', [['cheap', 'bonded']], undefined],
  ['one that keeps as much', [['equal', 'bonded']], 'at equal'],
  [
    'the dearest of several, the last of equals',
    [
      ...['dear', 'dearToo', 'equal', 'own', 'gone'].map((name): [string, string] => [
        name,
        'bonded',
      ]),
    ],
    'at dearToo',
  ],
  ['a stake that is ending already', [['dear', 'deactivating']], undefined],
])('suggests to leave: %s', (_what, stakes, found) => {
  expect(own && findCostlyStake(stakeWith(stakes), validators, own)).toBe(found)
})

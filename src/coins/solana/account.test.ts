import { expect, test } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import {
  getTokenAccountExtensions,
  hasTransferFeeOrHook,
  isTokenAccountFrozen,
  solanaSerialization,
} from './account.ts'
import { getActivePercent, getPositionActions, getSortedPositions } from './staking/positions.ts'

const stake = (state: string, amount: number, withdrawable = 0) => ({
  stakeAccAddr: `${state} ${withdrawable}`,
  delegation: { voteAccAddr: 'validator', stake: amount },
  activation: { state, active: amount / 2, inactive: 0 },
  withdrawable,
  hasStakeAuth: true,
  hasWithdrawAuth: true,
  rentExemptReserve: 2,
})

function read(solanaResources: object, stakingResources?: object) {
  const account = makeTestAccount('address')
  const raw = { solanaResources, stakingResources } as unknown as AccountRaw
  solanaSerialization.assignFromAccountRaw?.(raw, account)
  return account.stakingResources
}

test('stakes that an earlier version stored are still there', () => {
  const stakes = [stake('inactive', 8, 5), stake('active', 8, 6), stake('activating', 9)]
  const resources = read({ stakes: JSON.stringify(stakes), unstakeReserve: '40' })
  expect(resources?.delegatedBalance.toNumber()).toBe(17)
  expect(resources?.actionFeeReserve?.toNumber()).toBe(40)
  const positions = getSortedPositions(resources)
  expect(positions.map(position => [position.positionId, getPositionActions(position)])).toEqual([
    ['activating 0', ['deactivate']],
    ['active 6', ['withdraw', 'deactivate']],
    ['inactive 5', ['withdraw', 'activate']],
  ])
  expect(positions.map(getActivePercent)).toEqual([50, 50, 50])
})

test.each([
  { stakes: '{}', unstakeReserve: -1 },
  { stakes: '[', unstakeReserve: 'much' },
  { stakes: '[{}]' },
])('an account loads in spite of %j', stored => {
  expect(getSortedPositions(read(stored))).toEqual([])
  expect(read(stored)?.actionFeeReserve?.toNumber()).toBe(0)
})

test('the newer form wins, and operations keep what they tell', () => {
  const newer = { delegations: [], redelegations: [], unbondings: [] }
  expect(getSortedPositions(read({ stakes: JSON.stringify([stake('active', 8)]) }, newer))).toEqual(
    [],
  )
  const stored = { address: 'a', amount: '100000000000000000000', validator: 'v' }
  const extra = { memo: 'm', feePayer: 'p', stake: { ...stored, amount: new BigNumber('1e20') } }
  const raw = solanaSerialization.toOperationExtraRaw?.(extra)
  expect(raw).toEqual({ memo: 'm', feePayer: 'p', stake: stored })
  expect(solanaSerialization.fromOperationExtraRaw?.(raw)).toEqual(extra)
})

test('a token account tells what its issuer has set', () => {
  const account = makeTestAccount('address')
  const details = { state: 'frozen', extensions: { transferHook: {} } }
  const token = makeTestTokenAccount(account, { details })
  const read = (one: typeof account | typeof token) => [
    isTokenAccountFrozen(one),
    hasTransferFeeOrHook(getTokenAccountExtensions(one)),
  ]
  expect([token, makeTestTokenAccount(account), account].map(read)).toEqual([
    [true, true],
    [false, false],
    [false, false],
  ])
})

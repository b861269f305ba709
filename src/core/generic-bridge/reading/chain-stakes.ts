import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { Stake } from '#core/model/coin-api.ts'
import type { StakingPosition, StakingResources } from '#core/model/staking.ts'
import type { ChainModule } from '../chain-module.ts'
import { toBigNumber } from '../integer-amounts.ts'
import { readAllPages } from './history-pages.ts'

type StakingFields = Pick<Account, 'stakingPositions' | 'stakingResources'>

/** The stakes in the form in which the family keeps them. */
export async function readStakes(
  { api, context, currency, hooks }: ChainModule,
  address: string,
  account: Account | undefined,
  signal: AbortSignal,
): Promise<StakingFields> {
  if (!hooks.stakingSupported && !hooks.usesStakingPositions) return {}
  const stakes = await readAllPages(cursor => api.getStakes(context, address, { cursor }), signal)
  if (hooks.usesStakingPositions) return { stakingPositions: stakes.map(toStakingPosition) }

  const resources = toStakingResources(stakes)
  const { enrichStakingResources: enrich = async () => resources } = hooks
  return { stakingResources: await enrich(currency, address, account, resources) }
}

function toStakingPosition(stake: Stake): StakingPosition {
  const { amount, amountDeposited, amountRewarded, ...position } = stake
  return {
    ...position,
    amount: toBigNumber(amount),
    ...(amountDeposited !== undefined && { amountDeposited: toBigNumber(amountDeposited) }),
    ...(amountRewarded !== undefined && { amountRewarded: toBigNumber(amountRewarded) }),
  }
}

const earningStates = ['active', 'activating']

function toStakingResources(stakes: Stake[]): StakingResources {
  const delegations = stakes
    .filter(({ state }) => earningStates.includes(state))
    .map(stake => ({
      ...commonFields(stake),
      pendingRewards: toBigNumber(stake.amountRewarded ?? 0n),
      status: String(stake.details?.status ?? (stake.state === 'active' ? 'bonded' : stake.state)),
    }))
  const unbondings = stakes
    .filter(({ state }) => !earningStates.includes(state))
    .map(stake => ({
      ...commonFields(stake),
      completionDate: stake.stateUpdatedAt ?? new Date(0),
      status: stake.state === 'inactive' ? 'withdrawable' : stake.state,
    }))
  return {
    delegations,
    redelegations: [],
    unbondings,
    delegatedBalance: sum(delegations.map(({ amount }) => amount)),
    pendingRewardsBalance: sum(delegations.map(({ pendingRewards }) => pendingRewards)),
    unbondingBalance: sum(unbondings.map(({ amount }) => amount)),
  }
}

const amountDetails = [
  'activeAmount',
  'inactiveAmount',
  'withdrawableAmount',
  'lockedReserve',
  'shares',
] as const
const rightDetails = ['canStake', 'canWithdraw'] as const
const nameDetails = ['validatorId', 'validatorName', 'withdrawId', 'withdrawalAddress'] as const

function commonFields({ uid, delegate = '', amount, details = {} }: Stake) {
  const read = (names: readonly string[], convert: (value: unknown) => unknown) =>
    names
      .filter(name => details[name] !== undefined)
      .map(name => [name, convert(details[name])] as const)
  return {
    positionId: uid,
    validatorAddress: delegate,
    amount: toBigNumber(amount),
    ...Object.fromEntries([
      ...read(amountDetails, value => new BigNumber(String(value))),
      ...read(rightDetails, Boolean),
      ...read(nameDetails, value => value),
    ]),
  }
}

function sum(amounts: BigNumber[]): BigNumber {
  return amounts.reduce((total, amount) => total.plus(amount), new BigNumber(0))
}

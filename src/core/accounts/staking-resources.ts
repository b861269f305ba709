import { BigNumber } from '#core/amounts/big-number.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type {
  StakingPosition,
  StakingPositionRaw,
  StakingResources,
  StakingResourcesRaw,
  Stored,
} from '#core/model/staking.ts'

export function emptyStakingResources(): StakingResources {
  return {
    delegations: [],
    redelegations: [],
    unbondings: [],
    delegatedBalance: new BigNumber(0),
    pendingRewardsBalance: new BigNumber(0),
    unbondingBalance: new BigNumber(0),
  }
}

export function hasStakingResources(
  account: object,
): account is { stakingResources: StakingResources } {
  return 'stakingResources' in account && !!account.stakingResources
}

/** What every family stores. Families with members of their own call this first. */
export function assignToAccountRaw(account: Account, raw: AccountRaw): void {
  const { stakingPositions, stakingResources } = account
  if (stakingPositions) raw.stakingPositions = stakingPositions.map(position => store(position))
  if (stakingResources) raw.stakingResources = toStakingResourcesRaw(stakingResources)
}

export function assignFromAccountRaw(raw: AccountRaw, account: Account): void {
  const { stakingPositions, stakingResources } = raw
  if (stakingPositions) account.stakingPositions = stakingPositions.map(fromStakingPositionRaw)
  if (stakingResources) account.stakingResources = fromStakingResourcesRaw(stakingResources)
}

function toStakingResourcesRaw({ validators, ...resources }: StakingResources) {
  const { delegations, redelegations, unbondings, ...sums } = resources
  const raw: StakingResourcesRaw = {
    ...store(sums),
    delegations: delegations.map(store),
    redelegations: redelegations.map(store),
    unbondings: unbondings.map(store),
  }
  if (validators) raw.validators = validators
  return raw
}

function fromStakingResourcesRaw(raw: Partial<StakingResourcesRaw>): StakingResources {
  const resources: StakingResources = {
    delegations: (raw.delegations ?? []).map(restore<StakingResources['delegations'][0]>),
    redelegations: (raw.redelegations ?? []).map(restore<StakingResources['redelegations'][0]>),
    unbondings: (raw.unbondings ?? []).map(restore<StakingResources['unbondings'][0]>),
    delegatedBalance: new BigNumber(raw.delegatedBalance ?? 0),
    pendingRewardsBalance: new BigNumber(raw.pendingRewardsBalance ?? 0),
    unbondingBalance: new BigNumber(raw.unbondingBalance ?? 0),
  }
  if (raw.actionFeeReserve) resources.actionFeeReserve = new BigNumber(raw.actionFeeReserve)
  if (raw.validators) resources.validators = raw.validators
  return resources
}

function fromStakingPositionRaw(raw: StakingPositionRaw): StakingPosition {
  return restore<StakingPosition>(raw)
}

const amountFields = new Set([
  'amount',
  'amountDeposited',
  'amountRewarded',
  'pendingRewards',
  'shares',
  'activeAmount',
  'inactiveAmount',
  'withdrawableAmount',
  'lockedReserve',
])
const dateFields = new Set(['completionDate', 'createdAt', 'stateUpdatedAt'])

/** Amounts as decimal texts, dates as ISO texts, all else as it is. */
function store<Fields extends object>(fields: Fields): Stored<Fields> {
  const entries = Object.entries(fields).map(([name, value]) => [
    name,
    BigNumber.isBigNumber(value)
      ? value.toFixed()
      : value instanceof Date
        ? keepDate(value, name, 'serialize')?.toISOString()
        : value,
  ])
  return Object.fromEntries(entries)
}

function restore<Fields>(stored: object): Fields {
  const entries = Object.entries(stored).map(([name, value]) => {
    if (value === undefined || value === null) return [name, value]
    if (amountFields.has(name)) return [name, new BigNumber(value)]
    return [name, dateFields.has(name) ? keepDate(new Date(value), name, 'restore') : value]
  })
  return Object.fromEntries(entries)
}

function keepDate(date: Date, name: string, step: 'serialize' | 'restore'): Date | undefined {
  if (!Number.isNaN(date.getTime())) return date
  log('accounts', `serialization: dropping invalid ${name} on ${step}`)
  return undefined
}

import type { Account } from '#core/model/account.ts'
import type { StakingDelegation } from '#core/model/staking.ts'
import type { PositionChoice } from './position-select.tsx'

// What an account's `stakingResources` say, for the fields of dialogs. A position's id is the address
// of its validator.

type Named = Pick<StakingDelegation, 'validatorName' | 'validatorId' | 'validatorAddress'>

/** As lists of validators name them, too. */
export const getValidatorName = ({ validatorName, validatorId, validatorAddress }: Named): string =>
  validatorName ?? (validatorId ? `Validator ${validatorId}` : validatorAddress)

export const listDelegations = ({ stakingResources }: Account): StakingDelegation[] =>
  stakingResources?.delegations ?? []

/** Whom a transaction is about, where the account has staked with them. */
export function findValidatorName(
  { stakingResources }: Account,
  { recipient, valAddress = recipient }: { recipient: string; valAddress?: string },
): string | undefined {
  const { delegations = [], unbondings = [] } = stakingResources ?? {}
  const stake = [...delegations, ...unbondings].find(
    ({ validatorAddress }) => validatorAddress === valAddress,
  )
  return stake && getValidatorName(stake)
}

/** What is about to be staked cannot be moved yet. */
export const listEarning = (account: Account): StakingDelegation[] =>
  listDelegations(account).filter(({ status }) => status !== 'activating')

export const findDelegation = (
  account: Account,
  validatorAddress: string | undefined,
): StakingDelegation | undefined =>
  listEarning(account).find(delegation => delegation.validatorAddress === validatorAddress)

export const toPosition = (
  delegation: StakingDelegation,
  amount = delegation.amount,
): PositionChoice => ({
  id: delegation.validatorAddress,
  name: getValidatorName(delegation),
  amount,
})

/** A position's amount is what it has earned. The largest comes first. */
export const listRewards = (account: Account): PositionChoice[] =>
  listDelegations(account)
    .filter(({ pendingRewards }) => pendingRewards.gt(0))
    .toSorted((one, other) => other.pendingRewards.comparedTo(one.pendingRewards) ?? 0)
    .map(delegation => toPosition(delegation, delegation.pendingRewards))

/** Chains limit how many moves may be under way, and what has just arrived has to stay. */
export function mayLeave(
  { stakingResources }: Account,
  { validatorAddress }: Pick<StakingDelegation, 'validatorAddress'>,
  mostMoves = Infinity,
): boolean {
  const now = new Date()
  const underWay = (stakingResources?.redelegations ?? []).filter(
    ({ completionDate }) => completionDate > now,
  )
  return (
    underWay.length < mostMoves &&
    !underWay.some(({ validatorDstAddress }) => validatorDstAddress === validatorAddress)
  )
}

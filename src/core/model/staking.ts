import type { BigNumber } from '#core/amounts/big-number.ts'

/** What some chains add to a delegation or unbonding, since their transactions ask for it. */
type StakeDetails = {
  validatorId?: string
  validatorName?: string
  withdrawId?: string | number
  /** Who gets it back, where that is somebody else. */
  withdrawalAddress?: string
  shares?: BigNumber
  // Where each stake has an account of its own
  positionId?: string
  activeAmount?: BigNumber
  inactiveAmount?: BigNumber
  withdrawableAmount?: BigNumber
  lockedReserve?: BigNumber
  canStake?: boolean
  canWithdraw?: boolean
}

export type StakingDelegation = StakeDetails & {
  validatorAddress: string
  amount: BigNumber
  pendingRewards: BigNumber
  status: string
}

export type StakingRedelegation = {
  validatorSrcAddress: string
  validatorDstAddress: string
  amount: BigNumber
  completionDate: Date
}

export type StakingUnbonding = StakeDetails & {
  validatorAddress: string
  amount: BigNumber
  completionDate: Date
  status?: string
  creationHeight?: number
}

/** Kept as the chain's validator directory gave it; its values are texts and numbers. */
export type StakingValidator = {
  validatorAddress: string
  name?: string
  [detail: string]: unknown
}

export type StakingResources = {
  delegations: StakingDelegation[]
  redelegations: StakingRedelegation[]
  unbondings: StakingUnbonding[]
  delegatedBalance: BigNumber
  pendingRewardsBalance: BigNumber
  unbondingBalance: BigNumber
  /** Coins set aside so that stakes can still be withdrawn after everything else was sent. */
  actionFeeReserve?: BigNumber
  validators?: StakingValidator[]
}

/** One stake as the chain API lists it, kept on the account. */
export type StakingPosition = {
  uid: string
  address: string
  delegate?: string
  state: string
  stateUpdatedAt?: Date
  createdAt?: Date
  asset: { type: string; assetReference?: string; assetOwner?: string }
  amount: BigNumber
  amountDeposited?: BigNumber
  amountRewarded?: BigNumber
  actions: string[]
  details?: Record<string, unknown>
}

/** The stored form: big numbers as decimal texts, dates as ISO texts, all else as it is. */
export type Stored<T> = T extends BigNumber | Date
  ? string
  : T extends (infer Item)[]
    ? Stored<Item>[]
    : T extends object
      ? { [Key in keyof T]: Stored<T[Key]> }
      : T

export type StakingResourcesRaw = Stored<StakingResources>
export type StakingPositionRaw = Stored<StakingPosition>

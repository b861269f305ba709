import { BigNumber } from '#core/amounts/big-number.ts'
import type { StakingDelegation, StakingResources, StakingUnbonding } from '#core/model/staking.ts'
import type { StakeState } from './stake-activation.ts'

/** Each stake has an account of its own. */
export type SolanaStakingPosition = StakingDelegation | StakingUnbonding

export type SolanaStakeAction = 'withdraw' | 'deactivate' | 'reactivate' | 'activate'

/** The largest first. */
export function getSortedPositions(
  resources: Pick<StakingResources, 'delegations' | 'unbondings'> | undefined,
): SolanaStakingPosition[] {
  if (!resources) return []
  const free = ({ withdrawableAmount }: SolanaStakingPosition) => withdrawableAmount ?? 0
  return [...resources.delegations, ...resources.unbondings].sort(
    (a, b) => b.amount.comparedTo(a.amount) || new BigNumber(free(b)).comparedTo(free(a)) || 0,
  )
}

export function getPositionStakeAccount({ positionId }: SolanaStakingPosition): string {
  if (!positionId) {
    throw new Error('solana: staking position is missing its stake account address')
  }
  return positionId
}

const stateByStatus: Record<string, StakeState> = {
  activating: 'activating',
  bonded: 'active',
  unbonding: 'deactivating',
  unbonded: 'inactive',
  withdrawable: 'inactive',
  deactivating: 'deactivating',
}

export function getPositionState({ status = 'deactivating' }: SolanaStakingPosition): StakeState {
  const state = stateByStatus[status]
  if (!state) throw new Error(`solana: unknown status of a stake: ${status}`)
  return state
}

const actionByState: Record<StakeState, SolanaStakeAction> = {
  active: 'deactivate',
  activating: 'deactivate',
  deactivating: 'reactivate',
  inactive: 'activate',
}

export function getPositionActions(position: SolanaStakingPosition): SolanaStakeAction[] {
  if (!position.positionId) return []
  const next = actionByState[getPositionState(position)]
  return position.withdrawableAmount?.gt(0) ? ['withdraw', next] : [next]
}

export function getActivePercent({ amount, activeAmount }: SolanaStakingPosition): number {
  return amount.isZero() ? 0 : new BigNumber(activeAmount ?? 0).div(amount).times(100).toNumber()
}

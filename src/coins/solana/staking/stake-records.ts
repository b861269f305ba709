import type { Stake } from '#core/model/coin-api.ts'
import { assertUnreachable } from '../errors.ts'
import type { Lockup, StakeAccount } from './stake-accounts.ts'

export type SolanaStakeRecord = Stake & {
  details: {
    activationEpoch?: string
    deactivationEpoch?: string
    activeAmount: bigint
    inactiveAmount: bigint
    withdrawableAmount: bigint
    lockedReserve: bigint
    canStake: boolean
    canWithdraw: boolean
  }
}

export function toSolanaStakeRecord(
  account: StakeAccount,
  address: string,
  epoch: number,
): SolanaStakeRecord {
  const { delegation, activation, rentExemptReserve, lockup } = account
  const { state, active } = activation
  const canWithdraw =
    account.withdrawer === address && !isLockupInForce({ lockup, custodianAddress: address, epoch })
  const withdrawable = canWithdraw ? getWithdrawableAmount(account) : 0n
  const inactive = account.lamports - rentExemptReserve - active
  const amount = delegation && state !== 'inactive' ? delegation.stake : 0n
  const isEarning = state === 'active' || state === 'activating'
  return {
    uid: account.address,
    address: account.address,
    state,
    asset: { type: 'native' },
    amount,
    amountDeposited: amount,
    amountRewarded: 0n,
    actions: [...(withdrawable > 0n ? ['withdraw'] : []), isEarning ? 'undelegate' : 'delegate'],
    details: {
      ...(delegation && {
        activationEpoch: String(delegation.activationEpoch),
        deactivationEpoch: String(delegation.deactivationEpoch),
      }),
      activeAmount: active,
      inactiveAmount: inactive > 0n ? inactive : 0n,
      withdrawableAmount: withdrawable,
      lockedReserve: rentExemptReserve,
      canStake: account.staker === address,
      canWithdraw,
    },
    ...(delegation && { delegate: delegation.voter }),
  }
}

export function getWithdrawableAmount(account: StakeAccount): bigint {
  const { lamports: stakeAccBalance, activation, rentExemptReserve } = account
  const amount = computeStakeWithdrawable({ stakeAccBalance, activation, rentExemptReserve })
  return amount > 0n ? amount : 0n
}

/** Negative when the account holds less than it should: callers that need an amount floor it. */
export function computeStakeWithdrawable({
  stakeAccBalance,
  activation: { state, active, activating },
  rentExemptReserve,
}: {
  stakeAccBalance: bigint
  activation: StakeAccount['activation']
  rentExemptReserve: bigint
}): bigint {
  const free = stakeAccBalance - rentExemptReserve - active
  switch (state) {
    case 'active':
    case 'deactivating':
      return free
    case 'activating':
      return free > activating ? free - activating : 0n
    case 'inactive':
      return stakeAccBalance
    default:
      return assertUnreachable(state)
  }
}

export function isLockupInForce({
  lockup: { custodian, unixTimestamp, epoch: lastEpoch },
  custodianAddress,
  epoch,
}: {
  lockup: Lockup
  custodianAddress: string
  epoch: number
}): boolean {
  if (custodian === custodianAddress) return false
  return unixTimestamp > Date.now() / 1000 || lastEpoch > epoch
}

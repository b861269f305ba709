import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import {
  assignFromAccountRaw,
  assignToAccountRaw,
  emptyStakingResources,
} from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { Operation } from '#core/model/operation.ts'
import type { StakingResources } from '#core/model/staking.ts'
import type { StakeState } from './staking/stake-activation.ts'

/** What earlier versions stored; read once, never written again. */
type SolanaResourcesRaw = { stakes?: string; unstakeReserve?: string | number }

type SolanaStake = {
  stakeAccAddr: string
  delegation?: { voteAccAddr: string; stake: number }
  activation: { state: StakeState; active: number; inactive: number }
  withdrawable: number
  hasStakeAuth: boolean
  hasWithdrawAuth: boolean
  rentExemptReserve: number
  reward?: { amount: number }
}

export const solanaSerialization: AccountRawHooks = {
  assignToAccountRaw,
  assignFromAccountRaw(raw, account) {
    assignFromAccountRaw(raw, account)
    const { solanaResources } = raw as AccountRaw & { solanaResources?: SolanaResourcesRaw }
    if (!account.stakingResources && solanaResources) {
      account.stakingResources = readOldResources(solanaResources)
    }
  },

  fromOperationExtraRaw: raw => convertExtra(raw, amount => new BigNumber(amount as string)),
  toOperationExtraRaw: extra =>
    convertExtra(extra, amount => new BigNumber(amount as string).toFixed()),
}

export type SolanaOperationExtra = {
  memo?: string
  /** The amount is a number of some kind, or its text. A new stake has no address before it is made. */
  stake?: { address?: string; amount: unknown; validator?: string }
  feePayer?: string
}

function convertExtra(extra: unknown, convert: (amount: unknown) => unknown): Operation['extra'] {
  if (typeof extra !== 'object' || extra === null) return {}
  const { memo, stake, feePayer } = extra as SolanaOperationExtra
  return {
    ...(memo && { memo }),
    ...(stake && { stake: { ...stake, amount: convert(stake.amount) } }),
    ...(feePayer && { feePayer }),
  }
}

/** Its issuer has stopped it: nothing can be sent. */
export const isTokenAccountFrozen = (account: AccountLike): boolean =>
  hasTokenAccountType(account) && account.details?.state === 'frozen'

/** Of the newer token program, by name. */
export const getTokenAccountExtensions = (
  account: AccountLike,
): Record<string, unknown> | undefined =>
  hasTokenAccountType(account)
    ? (account.details?.extensions as Record<string, unknown> | undefined)
    : undefined

/** What arrives of a transfer may be less, or the issuer may refuse it. */
export const hasTransferFeeOrHook = (extensions: Record<string, unknown> | undefined): boolean =>
  !!extensions && ('transferFee' in extensions || 'transferHook' in extensions)

function readOldResources({ stakes, unstakeReserve }: SolanaResourcesRaw): StakingResources {
  const actionFeeReserve = readOldReserve(unstakeReserve)
  try {
    return toStakingResources(readOldStakes(stakes), actionFeeReserve)
  } catch (thrown) {
    warn('failed to revive persisted solanaResources.stakes items', toError(thrown))
    return toStakingResources([], actionFeeReserve)
  }
}

function readOldStakes(text: string | undefined): SolanaStake[] {
  try {
    const stakes: unknown = JSON.parse(text ?? '')
    if (Array.isArray(stakes)) return stakes
    warn('ignoring malformed persisted solanaResources.stakes')
  } catch (thrown) {
    warn('failed to parse persisted solanaResources.stakes', toError(thrown))
  }
  return []
}

function readOldReserve(stored: string | number | undefined): BigNumber {
  const reserve = new BigNumber(stored ?? Number.NaN)
  if (reserve.isFinite() && reserve.gte(0)) return reserve
  warn('ignoring malformed persisted solanaResources.unstakeReserve')
  return new BigNumber(0)
}

const warn = (text: string, error?: Error) => log('warn', `solana: ${text}`, error && { error })

function toStakingResources(stakes: SolanaStake[], actionFeeReserve: BigNumber): StakingResources {
  const resources = { ...emptyStakingResources(), actionFeeReserve }
  for (const stake of stakes) {
    const { state } = stake.activation
    const fields = readPosition(stake)
    const { amount } = fields
    if (state === 'active' || state === 'activating') {
      const pendingRewards = new BigNumber(stake.reward?.amount ?? 0)
      const status = state === 'active' ? 'bonded' : state
      resources.delegations.push({ ...fields, pendingRewards, status })
      resources.delegatedBalance = resources.delegatedBalance.plus(amount)
      resources.pendingRewardsBalance = resources.pendingRewardsBalance.plus(pendingRewards)
    } else if (state === 'deactivating' || state === 'inactive') {
      const status = state === 'inactive' ? 'withdrawable' : state
      resources.unbondings.push({ ...fields, completionDate: new Date(0), status })
      resources.unbondingBalance = resources.unbondingBalance.plus(amount)
    } else {
      throw new Error(`unknown state of a stake: ${state}`)
    }
  }
  return resources
}

function readPosition({ delegation, activation, ...stake }: SolanaStake) {
  return {
    positionId: stake.stakeAccAddr,
    validatorAddress: delegation?.voteAccAddr ?? '',
    amount: new BigNumber(delegation?.stake ?? 0),
    activeAmount: new BigNumber(activation.active),
    inactiveAmount: new BigNumber(activation.inactive),
    withdrawableAmount: new BigNumber(stake.withdrawable),
    canStake: stake.hasStakeAuth,
    canWithdraw: stake.hasWithdrawAuth,
    lockedReserve: new BigNumber(stake.rentExemptReserve),
  }
}

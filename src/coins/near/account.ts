import { listUncounted } from '#core/accounts/pending-operations.ts'
import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { StakingPosition } from '#core/model/staking.ts'
import { getNearStakingFees, STAKING_THRESHOLD } from './staking/limits.ts'
import { rememberPools } from './staking/own-pools.ts'

/** What the account has in one staking pool. */
export type NearStakingPosition = {
  /** The pool's account. */
  validatorId: string
  staked: BigNumber
  /** Can be withdrawn. */
  available: BigNumber
  /** Taken back, and not free yet. */
  pending: BigNumber
}

const parts: Partial<Record<string, 'staked' | 'pending' | 'available'>> = {
  active: 'staked',
  deactivating: 'pending',
  withdrawable: 'available',
}

/** One for each pool, in the order in which the account lists them. */
export function getNearAccountPositions(account: AccountLike): NearStakingPosition[] {
  const { stakingPositions = [] } = account as Pick<Account, 'stakingPositions'>
  const zero = new BigNumber(0)
  const positions = new Map<string, NearStakingPosition>()
  for (const { delegate: validatorId, state, amount } of stakingPositions) {
    if (!validatorId) continue
    const position = positions.get(validatorId) ?? {
      validatorId,
      staked: zero,
      available: zero,
      pending: zero,
    }
    const part = parts[state]
    positions.set(
      validatorId,
      part ? { ...position, [part]: position[part].plus(amount) } : position,
    )
  }
  return [...positions.values()]
}

const isEnough = (amount: BigNumber) => amount.gte(String(STAKING_THRESHOLD))

export const canUnstakeNear = ({ staked }: NearStakingPosition): boolean => isEnough(staked)
export const canWithdrawNear = ({ available }: NearStakingPosition): boolean => isEnough(available)

/** What can be taken back or withdrawn, without what is on its way already. */
export function getNearMaxAmount(
  account: Pick<Account, 'pendingOperations'>,
  { validatorId, staked, available }: NearStakingPosition,
  mode: 'unstake' | 'withdraw',
): BigNumber {
  const [amount, type] = mode === 'unstake' ? [staked, 'UNSTAKE'] : [available, 'WITHDRAW_UNSTAKED']
  const asked = listUncounted(account)
    .filter(operation => operation.type === type && operation.recipients[0] === validatorId)
    .map(({ extra }) => new BigNumber(extra.stakedAmount ?? 0))
  return BigNumber.max(0, amount.minus(BigNumber.sum(0, ...asked)))
}

/** Staking takes a fee, and so do both steps of taking it back. */
const FEES_OF_A_STAKE = 3

export const canStakeNear = ({ spendableBalance }: AccountLike): boolean =>
  spendableBalance.gt(new BigNumber(String(getNearStakingFees())).times(FEES_OF_A_STAKE))

export type NearBalanceSummary = Record<
  'stakedBalance' | 'pendingBalance' | 'availableBalance' | 'storageUsageBalance',
  BigNumber
>

export function getNearBalanceSummary(account: Account): NearBalanceSummary {
  const positions = getNearAccountPositions(account)
  const sum = (part: 'staked' | 'pending' | 'available') =>
    BigNumber.sum(0, ...positions.map(position => position[part]))
  const [stakedBalance, pendingBalance, availableBalance] = [
    sum('staked'),
    sum('pending'),
    sum('available'),
  ]
  const bound = account.balance.minus(account.spendableBalance)
  const rest = bound.minus(stakedBalance).minus(pendingBalance).minus(availableBalance)
  return {
    stakedBalance,
    pendingBalance,
    availableBalance,
    storageUsageBalance: BigNumber.max(0, rest),
  }
}

/** Where older versions kept what stands in `stakingPositions` by now. */
type OlderRaw = AccountRaw & {
  nearResources?: { stakingPositions?: Record<keyof NearStakingPosition, string>[] }
}

export const nearSerialization: AccountRawHooks = {
  assignToAccountRaw,
  assignFromAccountRaw(raw: OlderRaw, account) {
    assignFromAccountRaw(raw, account)
    const { pendingOperations = [], stakingPositions = [] } = raw
    rememberPools(
      account.freshAddress,
      ...pendingOperations.flatMap(({ type, recipients }) => (type === 'STAKE' ? recipients : [])),
      ...stakingPositions.flatMap(({ delegate }) => delegate ?? []),
    )
    const { stakingPositions: older } = raw.nearResources ?? {}
    if (!older) return
    account.stakingPositions ??= older.flatMap(position =>
      Object.entries(parts).flatMap(([state, part = 'staked']): StakingPosition[] => {
        const { validatorId: delegate } = position
        const amount = new BigNumber(position[part])
        const uid = `${account.freshAddress}:${delegate}:${part}`
        return amount.gt(0)
          ? [
              {
                uid,
                address: account.freshAddress,
                delegate,
                state,
                amount,
                asset: { type: 'native' },
                actions: [],
              },
            ]
          : []
      }),
    )
  },
}

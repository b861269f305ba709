import { listAwaited } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { StakingPosition } from '#core/model/staking.ts'
import { isDelegation, isFinalizable, isStaked, isUnstaking } from './staking/stakes.ts'

/** With whom an account bakes, as its history tells. */
export type TezosDelegation = {
  /** A change waits for the chain. */
  isPending: boolean
  operation: Operation
  /** Of the baker. */
  address: string
  /** Nothing has left, or come, since: the user may not know yet that it counts, too. */
  sendShouldWarnDelegation: boolean
  receiveShouldWarnDelegation: boolean
}

const isChange = ({ type }: Operation) => type === 'DELEGATE' || type === 'UNDELEGATE'

export function getAccountDelegationSync(account: AccountLike): TezosDelegation | null {
  const { operations } = account
  const pendingOperations = listAwaited(account)
  const confirmed = operations.find(one => !one.hasFailed && isChange(one))
  const pending = pendingOperations.find(
    one => isChange(one) && !operations.some(({ hash }) => hash === one.hash),
  )
  const operation = pending?.type === 'DELEGATE' ? pending : confirmed
  if (operation?.type !== 'DELEGATE') return null
  const later = [...operations.filter(({ date }) => date > operation.date), ...pendingOperations]
  return {
    isPending: pending !== undefined,
    operation,
    address: operation.recipients[0] ?? '',
    sendShouldWarnDelegation: !later.some(({ type }) => type === 'OUT'),
    receiveShouldWarnDelegation: !later.some(({ type }) => type === 'IN'),
  }
}

export const isAccountDelegating = (account: AccountLike): boolean =>
  getAccountDelegationSync(account) !== null

export type TezosStakingInfo = {
  isDelegated: boolean
  isStaked: boolean
  hasUnstaking: boolean
  delegation: TezosDelegation | null
  stakedBalance: BigNumber
  unstakedBalance: BigNumber
  unstakedFinalizable: BigNumber
  availableBalance: BigNumber
  delegateAddress: string | undefined
  /** Those that can be withdrawn come last. */
  unstakingPositions: StakingPosition[]
}

const sum = (positions: StakingPosition[]) =>
  BigNumber.sum(0, ...positions.map(({ amount }) => amount))

export function getTezosStakingInfo(account: AccountLike): TezosStakingInfo {
  const delegation = getAccountDelegationSync(account)
  const positions = (account as Account).stakingPositions ?? []
  const unstaking = positions.filter(isUnstaking)
  const finalizable = positions.filter(isFinalizable)
  const stakedBalance = sum(positions.filter(isStaked))
  const delegateAddress = positions.find(isDelegation)?.delegate ?? delegation?.address
  return {
    isDelegated: !!delegateAddress,
    isStaked: stakedBalance.gt(0),
    hasUnstaking: unstaking.length + finalizable.length > 0,
    delegation,
    stakedBalance,
    unstakedBalance: sum(unstaking),
    unstakedFinalizable: sum(finalizable),
    availableBalance: account.spendableBalance,
    delegateAddress,
    unstakingPositions: [...unstaking, ...finalizable],
  }
}

import { useState } from 'react'
import { getTezosStakingInfo } from '#coins/tezos/account.ts'
import type { Account } from '#core/model/account.ts'
import { useSyncWhile } from '#renderer/screens/staking/use-sync-while.ts'

/**
 * The chain takes a stake only once it knows the baker. After a minute, the user may enter the amount all the
 * same: whether it can be sent by then, the transaction's own checks tell.
 */
export function useAwaitedDelegation(account: Account): boolean {
  const { isDelegated, delegation } = getTezosStakingInfo(account)
  const isAwaited = !isDelegated || !!delegation?.isPending
  const [isSlow, setSlow] = useState(false)
  const accountId = account.id
  const reason = 'tezos-stake-await-delegation'
  useSyncWhile(isAwaited && !isSlow, {
    accountId,
    reason,
    every: 5000,
    times: 12,
    onGiveUp: () => setSlow(true),
  })
  useSyncWhile(isAwaited && isSlow, { accountId, reason, every: 15_000, times: Infinity })
  return isAwaited && !isSlow
}

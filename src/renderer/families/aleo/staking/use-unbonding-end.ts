import { useEffect, useState } from 'react'
import { getAleoConfig } from '#coins/aleo/config.ts'
import type { Account } from '#core/model/account.ts'
import { useSyncWhile } from '#renderer/screens/staking/use-sync-while.ts'

/** The chain counts blocks, so that the moment is a guess: some syncs look whether it has come. */
export function useUnbondingEnd({ id, currency, stakingResources }: Account): void {
  const waiting = stakingResources?.unbondings.find(({ status }) => status !== 'withdrawable')
  const end = waiting?.completionDate.getTime()
  const [passed, setPassed] = useState<number>()
  useEffect(() => {
    if (end === undefined) return
    const timer = setTimeout(() => setPassed(end), Math.max(0, end - Date.now()))
    return () => clearTimeout(timer)
  }, [end])
  const { liveBlockHeightPollMs, maxUnbondingSyncAttempts } = getAleoConfig(currency.id)
  useSyncWhile(end !== undefined && passed === end, {
    accountId: id,
    every: liveBlockHeightPollMs,
    times: maxUnbondingSyncAttempts,
    reason: 'aleo-unbonding-complete',
  })
}

import { useEffect, useEffectEvent } from 'react'
import { SYNC_ONE_ACCOUNT } from '#core/sync/sync-queue.ts'
import { useBridgeSyncDispatch } from '#core/sync/use-bridge-sync.ts'

export type SyncWhileOptions = {
  accountId: string
  /** Milliseconds between two syncs. */
  every: number
  /** After so many syncs without success it gives up. */
  times: number
  onGiveUp?: (() => void) | undefined
  reason?: string | undefined
}

/** Open dialogs hold back all syncs of a lower one. */
const PRIORITY = 100

/** Syncs the account again and again, until the chain shows what the caller waits for. */
export function useSyncWhile(isWaiting: boolean, options: SyncWhileOptions): void {
  const { accountId, every, times, onGiveUp, reason = 'staking' } = options
  const dispatch = useBridgeSyncDispatch()
  const giveUp = useEffectEvent(() => onGiveUp?.())

  useEffect(() => {
    if (!isWaiting) return
    let left = times
    const timer = setInterval(ask, every)
    ask()
    return () => clearInterval(timer)

    function ask() {
      if (left === 0) {
        clearInterval(timer)
        giveUp()
        return
      }
      left -= 1
      dispatch({ type: SYNC_ONE_ACCOUNT, accountId, priority: PRIORITY, reason })
    }
  }, [isWaiting, dispatch, accountId, every, times, reason])
}

import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { SET_SKIP_UNDER_PRIORITY, SYNC_ONE_ACCOUNT } from './sync-queue.ts'
import { useAccountSyncState, useBridgeSyncDispatch } from './use-bridge-sync.ts'

type SyncOneAccountProps = { accountId: string; priority: number; reason?: string }

/** Asks for a sync of the account when it is drawn first and when a property changes. */
export function SyncOneAccountOnMount(props: SyncOneAccountProps): null {
  const { accountId, priority, reason = 'one-account' } = props
  const dispatch = useBridgeSyncDispatch()
  useEffect(() => {
    dispatch({ type: SYNC_ONE_ACCOUNT, accountId, priority, reason })
  }, [dispatch, accountId, priority, reason])
  return null
}

const MINUTE = 60_000

/** For the page of an account: whoever looks at it may wait for money, and sees it come. */
export function SyncShownAccount({ accountId }: { accountId: string }): ReactNode {
  const dispatch = useBridgeSyncDispatch()
  const { pending } = useAccountSyncState({ accountId })
  const wish = { accountId, priority: 10, reason: 'view-account' }
  const askAgain = useEffectEvent(() => dispatch({ type: SYNC_ONE_ACCOUNT, ...wish }))
  useEffect(() => {
    const timer = pending ? undefined : setTimeout(askAgain, MINUTE)
    return () => clearTimeout(timer)
  }, [pending])
  return <SyncOneAccountOnMount {...wish} />
}

const heldPriorities: number[] = []

/** The highest priority that a screen holds, or -1. */
export function getMaxSkipUnderPriority(): number {
  return Math.max(-1, ...heldPriorities)
}

/** While it is drawn, requests for syncs of a lower priority have to wait. */
export function SyncSkipUnderPriority({ priority }: { priority: number }): null {
  const dispatch = useBridgeSyncDispatch()
  useEffect(() => {
    const apply = () =>
      dispatch({ type: SET_SKIP_UNDER_PRIORITY, priority: getMaxSkipUnderPriority() })
    heldPriorities.push(priority)
    apply()
    return () => {
      heldPriorities.splice(heldPriorities.indexOf(priority), 1)
      apply()
    }
  }, [dispatch, priority])
  return null
}

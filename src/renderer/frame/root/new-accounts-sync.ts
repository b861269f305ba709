import { createSelector } from '@reduxjs/toolkit'
import { useEffect, useRef } from 'react'
import { shallowEqual } from 'react-redux'
import { useBridgeSyncDispatch } from '#core/sync/use-bridge-sync.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

const accountIdsSelector = createSelector(
  [accountsSelector],
  accounts => accounts.map(({ id }) => id),
  { memoizeOptions: { resultEqualityCheck: shallowEqual } },
)

/** Synchronises accounts as soon as they are added. */
export function NewAccountsSync({ priority }: { priority: number }) {
  const sync = useBridgeSyncDispatch()
  const ids = useAppSelector(accountIdsSelector)
  const seenIds = useRef(ids)

  useEffect(() => {
    const accountIds = ids.filter(id => !seenIds.current.includes(id))
    if (accountIds.length === 0) return
    seenIds.current = ids
    sync({ type: 'SYNC_SOME_ACCOUNTS', accountIds, priority, reason: 'sync-new-accounts' })
  }, [ids, priority, sync])

  return null
}

import { useEffect, useState } from 'react'
import type { Account } from '#core/model/account.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { historySettingsSelector } from '../history.slice.ts'
import { getAccountRows } from './account-rows.ts'
import type { HistorySettings } from './merged-operations.ts'
import { makeOperationFilter } from './operation-filter.ts'

/** Milliseconds. The page answers between two slices. */
const SLICE = 10

/**
 * Whether the histories of all accounts are ready to be shown. After a start they still have to be read,
 * which takes a second for 100,000 operations; small wallets have them at once.
 */
export function useReadHistories(): boolean {
  const accounts = useAppSelector(accountsSelector)
  const settings = useAppSelector(historySettingsSelector)
  const [areRead, setRead] = useState(() => readSlice(accounts, settings))
  useEffect(() => {
    if (areRead) return
    const timer = setInterval(() => setRead(readSlice(accounts, settings)))
    return () => clearInterval(timer)
  }, [accounts, settings, areRead])
  return areRead
}

/** Gives false when the time was too short. What has been read costs nothing the next time. */
function readSlice(accounts: readonly Account[], settings: HistorySettings): boolean {
  const end = performance.now() + SLICE
  const filter = makeOperationFilter(settings)
  return accounts.every(account => {
    getAccountRows(account, settings.currenciesSettings, filter)
    return performance.now() < end
  })
}

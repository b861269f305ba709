import { useEffect, useState } from 'react'
import type { Account } from '#core/model/account.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { untilIdle } from '#renderer/shell/loading/when-idle.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { historySettingsSelector } from '../history.slice.ts'
import { readAccountRows } from './account-rows.ts'
import type { HistorySettings } from './merged-operations.ts'
import { makeOperationFilter } from './operation-filter.ts'

/** Milliseconds. The page answers between two slices. */
const SLICE = 10

/**
 * Whether the histories of all accounts are ready to be shown. After a start they still have to be read,
 * which takes a second for 100,000 operations. That waits until they have all come and the page has been
 * drawn.
 */
export function useReadHistories(): boolean {
  const accounts = useAppSelector(accountsSelector)
  const settings = useAppSelector(historySettingsSelector)
  // Once read, they are there at once on the next page.
  const [areRead, setRead] = useState(() => readUntil(0, accounts, settings))
  useEffect(() => {
    if (areRead) return
    let timer: ReturnType<typeof setInterval> | undefined
    let isOver = false
    const { untilListsRead } = getWindowBridge().db
    void untilListsRead()
      .then(untilIdle)
      .then(() => {
        const readSlice = () => setRead(readUntil(performance.now() + SLICE, accounts, settings))
        if (!isOver) timer = setInterval(readSlice)
      })
    return () => {
      isOver = true
      clearInterval(timer)
    }
  }, [accounts, settings, areRead])
  return areRead
}

/** Gives false when the time was too short. What has been read costs nothing the next time. */
function readUntil(end: number, accounts: readonly Account[], settings: HistorySettings): boolean {
  const filter = makeOperationFilter(settings)
  return accounts.every(account =>
    readAccountRows(account, settings.currenciesSettings, filter, end),
  )
}

import { useMemo } from 'react'
import type { Account } from '#core/model/account.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { historySettingsSelector, lastSeenOperationDateSelector } from '../history.slice.ts'
import type { HistoryOperationRow } from './history-operation-row.ts'
import { getMergedOperationsSorted } from './merged-operations.ts'
import { makeOperationFilter } from './operation-filter.ts'

/** The history of these accounts, newest first, without what the user does not want to see. */
export function useHistoryOperations(accounts: readonly Account[]): HistoryOperationRow[] {
  const lastSeen = useAppSelector(lastSeenOperationDateSelector)
  const settings = useAppSelector(historySettingsSelector)
  return useMemo(
    () =>
      getMergedOperationsSorted(
        accounts,
        lastSeen,
        settings.currenciesSettings,
        makeOperationFilter(settings),
      ),
    [accounts, lastSeen, settings],
  )
}

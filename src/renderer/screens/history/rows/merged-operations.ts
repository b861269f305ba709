import type { Account } from '#core/model/account.ts'
import { type CurrenciesSettings, getAccountRows } from './account-rows.ts'
import { HistoryOperationRow } from './history-operation-row.ts'
import { mergeNewestFirst } from './merge-newest-first.ts'
import {
  type FilterSettings,
  makeOperationFilter,
  type OperationFilter,
} from './operation-filter.ts'

/** The history of these accounts, newest first. Operations after `lastSeenOperationDate` are unread. */
export function getMergedOperationsSorted(
  accounts: readonly Account[],
  lastSeenOperationDate: string | null,
  currenciesSettings: CurrenciesSettings,
  filter: OperationFilter,
): HistoryOperationRow[] {
  const rows = mergeNewestFirst(
    accounts.map(account => getAccountRows(account, currenciesSettings, filter)),
  )
  const lastSeen = toTime(lastSeenOperationDate)
  const firstRead = rows.findIndex(({ time }) => time <= lastSeen)
  const unreadCount = firstRead < 0 ? rows.length : firstRead
  if (unreadCount === 0) return rows
  return rows.slice(0, unreadCount).map(toUnread).concat(rows.slice(unreadCount))
}

export type HistorySettings = FilterSettings & { currenciesSettings: CurrenciesSettings }

export function hasUnreadOperations(
  accounts: readonly Account[],
  lastSeenOperationDate: string | null,
  settings: HistorySettings,
): boolean {
  const lastSeen = toTime(lastSeenOperationDate)
  if (lastSeen === Number.POSITIVE_INFINITY) return false
  const filter = makeOperationFilter(settings)
  return accounts.some(account => {
    const [newest] = getAccountRows(account, settings.currenciesSettings, filter)
    return newest !== undefined && newest.time > lastSeen
  })
}

/** Without a usable date, nothing is newer. */
function toTime(date: string | null): number {
  const time = date === null ? Number.NaN : Date.parse(date)
  return Number.isNaN(time) ? Number.POSITIVE_INFINITY : time
}

const unreadRows = new WeakMap<HistoryOperationRow, HistoryOperationRow>()

function toUnread(row: HistoryOperationRow): HistoryOperationRow {
  const unread = unreadRows.get(row) ?? new HistoryOperationRow({ ...row, isUnread: true })
  unreadRows.set(row, unread)
  return unread
}

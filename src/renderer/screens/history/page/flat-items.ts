import { weakMapMemoize } from '@reduxjs/toolkit'
import type { HistoryOperationRow } from '../rows/history-operation-row.ts'

/** What stands in one line of the history: a header, or the operation at this place in the rows. */
export type FlatItem =
  | { type: 'section-header'; labelKey: string; count: number }
  | { type: 'day-header'; day: Date }
  | number

type Rows = readonly HistoryOperationRow[]

/**
 * First what the networks have not confirmed, then all else day by day. Both are newest first. A
 * traveller's days begin anew: they depend on the time zone.
 */
export const listFlatItems = weakMapMemoize((rows: Rows, _timeZone: string): FlatItem[] => {
  const pending: FlatItem[] = []
  const settled: FlatItem[] = []
  let dayStart = Number.POSITIVE_INFINITY
  rows.forEach(({ time, isPending }, index) => {
    if (isPending) {
      pending.push(index)
      return
    }
    // Only the first row of a day needs the calendar.
    if (time < dayStart) {
      const day = new Date(time)
      day.setHours(0, 0, 0, 0)
      dayStart = day.getTime()
      settled.push({ type: 'day-header', day })
    }
    settled.push(index)
  })
  if (pending.length === 0) return settled
  const { length: count } = pending
  return [{ type: 'section-header', labelKey: 'history.pending', count }, ...pending, ...settled]
})

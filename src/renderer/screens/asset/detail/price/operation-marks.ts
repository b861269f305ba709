import type { AccountLike } from '#core/model/account.ts'
import { getBalanceChange } from '#core/operations/operation-parts.ts'
import type { ChartPoint } from '#design/norva/charts/drawing/chart-points.tsx'

/** More would hide the line that they stand on. */
const MOST_MARKS = 40

/** Marks the moments of a price history at which the accounts received or sent. */
export function markOperations(
  accounts: readonly AccountLike[],
  timestamps: readonly number[],
): ChartPoint[] {
  const [start, end] = [timestamps[0], timestamps.at(-1)]
  if (start === undefined || end === undefined || start >= end) return []
  const places = Math.min(MOST_MARKS, timestamps.length) - 1
  const amounts = new Map<number, number>()
  for (const account of accounts) {
    for (const operation of account.operations) {
      const time = operation.date.getTime()
      if (time < start) break // they come newest first
      const amount = getBalanceChange(operation).toNumber()
      const isOnlyFee = operation.type === 'FEES' && !operation.internalOperations
      if (isOnlyFee || amount === 0) continue
      const place = Math.round((places * Math.min(time - start, end - start)) / (end - start))
      amounts.set(place, (amounts.get(place) ?? 0) + amount)
    }
  }
  return [...amounts].map(([place, amount]) => ({
    index: Math.round((place * (timestamps.length - 1)) / places),
    tone: amount >= 0 ? 'success' : 'muted',
  }))
}

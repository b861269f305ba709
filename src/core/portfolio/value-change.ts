/** The percentage is a fraction; there is none when the value started from nothing. */
export type ValueChange = { value: number; percentage: number | null }

export function changeBetween(start: number, end: number): ValueChange {
  const value = end - start
  if (value === 0) return { value, percentage: 0 }
  return { value, percentage: start > 0 ? value / start : null }
}

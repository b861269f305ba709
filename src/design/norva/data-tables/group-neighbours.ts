export type Group<T> = { key: string; first: T; rows: T[] }

/** Splits a list wherever the key changes: rows that are apart stay apart. */
export function groupNeighbours<T>(rows: T[], getKey: (row: T) => string): Group<T>[] {
  const groups: Group<T>[] = []
  for (const row of rows) {
    const key = getKey(row)
    const last = groups.at(-1)
    if (last?.key === key) last.rows.push(row)
    else groups.push({ key, first: row, rows: [row] })
  }
  return groups
}

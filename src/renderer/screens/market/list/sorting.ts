import { MarketSortOrder } from '#core/market/market-api.ts'

/** Each column with its two orders, the descending one first. */
const columns = {
  volume: [MarketSortOrder.VolumeDesc, MarketSortOrder.VolumeAsc],
  marketCap: [MarketSortOrder.MarketCapDesc, MarketSortOrder.MarketCapAsc],
  change: [MarketSortOrder.topGainers, MarketSortOrder.topLosers],
} as const

export type SortableColumn = keyof typeof columns

/** Nothing while the list is in the order of another column. */
export function getSortDirection(
  column: SortableColumn,
  order: MarketSortOrder,
): 'desc' | 'asc' | undefined {
  const [descending, ascending] = columns[column]
  return order === descending ? 'desc' : order === ascending ? 'asc' : undefined
}

/** A click on a column that the list is not sorted by starts with the largest. */
export function toggleOrder(column: SortableColumn, order: MarketSortOrder): MarketSortOrder {
  const [descending, ascending] = columns[column]
  return order === descending ? ascending : descending
}

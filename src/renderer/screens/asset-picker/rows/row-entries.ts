/** One line of a list that ends with what cannot be chosen now. */
export type RowEntry<Item> = { kind: 'item'; item: Item } | { kind: 'unavailableSectionHeader' }

export const ROW_HEIGHT = 64
const HEADER_HEIGHT = 48

export function arrangeRows<Item extends { disabled?: boolean }>(
  items: readonly Item[],
): RowEntry<Item>[] {
  const available = items.filter(({ disabled }) => !disabled)
  const unavailable = items.filter(({ disabled }) => disabled)
  if (unavailable.length === 0) return available.map(toEntry)
  return [
    ...available.map(toEntry),
    { kind: 'unavailableSectionHeader' },
    ...unavailable.map(toEntry),
  ]
}

const toEntry = <Item>(item: Item): RowEntry<Item> => ({ kind: 'item', item })

export function getRowHeight({ kind }: RowEntry<unknown>): number {
  return kind === 'item' ? ROW_HEIGHT : HEADER_HEIGHT
}

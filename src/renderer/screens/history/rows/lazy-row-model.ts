import { createRow, type Row, type RowModel, type Table } from '@tanstack/react-table'

/**
 * The table library's own model takes more than a second for 100,000 rows. This one makes each row
 * when it is first read, so that a virtual list pays for what it shows.
 */
export function getLazyRowModel<Item>() {
  return (table: Table<Item>) => {
    let items: Item[] | undefined
    let model: RowModel<Item> | undefined
    return (): RowModel<Item> => {
      if (!model || items !== table.options.data) {
        items = table.options.data
        model = createModel(table, items)
      }
      return model
    }
  }
}

function createModel<Item>(table: Table<Item>, items: Item[]): RowModel<Item> {
  const rowsById: Record<string, Row<Item>> = {}
  const made = new Array<Row<Item> | undefined>(items.length)

  function rowAt(index: number): Row<Item> {
    const item = items[index] as Item
    const row = made[index] ?? createRow(table, table._getRowId(item, index), item, index, 0)
    made[index] = row
    rowsById[row.id] = row
    return row
  }

  const rows = new Proxy(items, {
    get: (_, key) => {
      const index = typeof key === 'string' ? Number(key) : Number.NaN
      return index in items ? rowAt(index) : Reflect.get(items, key)
    },
  }) as unknown as Row<Item>[]
  return { rows, flatRows: rows, rowsById }
}

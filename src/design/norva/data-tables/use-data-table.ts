import {
  getCoreRowModel,
  getFilteredRowModel,
  getSortedRowModel,
  type RowData,
  type Table,
  type TableOptions,
  useReactTable,
} from '@tanstack/react-table'

export type DataTableOptions<T extends RowData> = Omit<TableOptions<T>, 'getCoreRowModel'> &
  Partial<Pick<TableOptions<T>, 'getCoreRowModel'>>

/** A table model that can filter and sort. */
export const useDataTable = <T extends RowData>(options: DataTableOptions<T>): Table<T> =>
  useReactTable({
    getCoreRowModel: getCoreRowModel(),
    getFilteredRowModel: getFilteredRowModel(),
    getSortedRowModel: getSortedRowModel(),
    ...options,
  })

import type { RowData } from '@tanstack/react-table'
import type { ReactNode } from 'react'
import type { Breakpoint, TableAlign } from '../tables/table-settings.ts'

/** What a column definition says about its looks, in `meta`. */
export type DataTableColumnMeta = {
  align?: TableAlign
  hideBelow?: Breakpoint
  className?: string
  /** Shows beside the header while the pointer is over it. */
  headerTrailingContent?: ReactNode
}

declare module '@tanstack/react-table' {
  interface ColumnMeta<TData extends RowData, TValue> extends DataTableColumnMeta {}
}

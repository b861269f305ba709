import type { Row, Table, TableOptionsResolved } from '@tanstack/react-table'
import type { ReactNode } from 'react'
import { createSafeContext } from '../foundations/safe-context.tsx'
import type { TableRowProps } from '../tables/table-rows.tsx'
import type { TableAppearance, TableHorizontalLayout } from '../tables/table-settings.ts'

export type DataTableSettings<T> = {
  table: Table<T>
  appearance?: TableAppearance
  /** More rows are on their way. */
  loading?: boolean
  loadingIndicator?: 'spinner' | 'none' | ReactNode
  /** Called near the end, and while the rows do not fill the table, to load more. */
  onScrollBottom?: () => void
  onRowClick?: (row: Row<T>) => void
  getRowProps?: (row: Row<T>) => TableRowProps
  /** Neighbouring rows with the same key stand under one header. */
  groupBy?: (row: Row<T>) => string
  renderGroupHeader?: (firstRow: Row<T>, count: number) => ReactNode
  hideHeader?: boolean
  stickyHeader?: boolean
  horizontalLayout?: TableHorizontalLayout
}

// biome-ignore lint/suspicious/noExplicitAny: one context serves tables of every kind of row
type AnyRow = any

/** A table model stays the same object when its rows or order change; only its options do not. */
type DataTableContext = DataTableSettings<AnyRow> & { modelOptions: TableOptionsResolved<AnyRow> }

export const [DataTableProvider, useDataTableContext] =
  createSafeContext<DataTableContext>('DataTableContext')

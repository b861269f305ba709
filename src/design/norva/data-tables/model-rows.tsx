import { flexRender, type Header, type Row, type RowData, type Table } from '@tanstack/react-table'
import type { MouseEvent } from 'react'
import { TableCell, TableHeaderCell, TableSortButton } from '../tables/table-cells.tsx'
import { TableHeaderRow } from '../tables/table-rows.tsx'
import './column-meta.ts'

type HeaderRowsProps<T extends RowData> = { table: Table<T>; stickyHeader?: boolean | undefined }

/** The header rows that a table model describes. */
export const ModelHeaderRows = <T extends RowData>({ table, stickyHeader }: HeaderRowsProps<T>) =>
  table.getHeaderGroups().map(group => (
    <TableHeaderRow key={group.id} stickyHeader={stickyHeader}>
      {group.headers.map(header => {
        const { align, hideBelow, className, headerTrailingContent } =
          header.column.columnDef.meta ?? {}
        return (
          <TableHeaderCell
            key={header.id}
            colSpan={header.colSpan}
            align={align}
            hideBelow={hideBelow}
            className={className}
            trailingContent={headerTrailingContent}
          >
            {!header.isPlaceholder && <HeaderLabel header={header} />}
          </TableHeaderCell>
        )
      })}
    </TableHeaderRow>
  ))

function HeaderLabel<T extends RowData>({ header }: { header: Header<T, unknown> }) {
  const { column } = header
  const label = flexRender(column.columnDef.header, header.getContext())
  if (!column.getCanSort()) return label
  return (
    <TableSortButton
      sortDirection={column.getIsSorted() || undefined}
      align={column.columnDef.meta?.align}
      onClick={column.getToggleSortingHandler() as ((event: MouseEvent) => void) | undefined}
    >
      {label}
    </TableSortButton>
  )
}

/** The cells of one row of a table model. */
export const ModelCells = <T extends RowData>({ row }: { row: Row<T> }) =>
  row.getVisibleCells().map(({ id, column, getContext }) => {
    const { align, hideBelow, className } = column.columnDef.meta ?? {}
    return (
      <TableCell key={id} align={align} hideBelow={hideBelow} className={className}>
        {flexRender(column.columnDef.cell, getContext())}
      </TableCell>
    )
  })

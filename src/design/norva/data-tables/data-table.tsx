import type { Row, RowData } from '@tanstack/react-table'
import { type ComponentPropsWithRef, useImperativeHandle, useRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useLoadUntilFull } from '../foundations/use-load-until-full.ts'
import { Table, TableBody, TableCol, TableColGroup, TableHeader } from '../tables/table.tsx'
import { TableRoot } from '../tables/table-root.tsx'
import { TableGroupHeaderRow, TableLoadingRow, TableRow } from '../tables/table-rows.tsx'
import {
  DataTableProvider,
  type DataTableSettings,
  useDataTableContext,
} from './data-table-context.ts'
import { groupNeighbours } from './group-neighbours.ts'
import { ModelCells, ModelHeaderRows } from './model-rows.tsx'

const useSettings = (consumerName: string) =>
  useDataTableContext({ consumerName, contextRequired: true })

export type DataTableRootProps<T extends RowData> = ComponentPropsWithRef<'div'> &
  DataTableSettings<T>

/** Gives a table model to the `DataTable` inside it and to whatever stands beside that. */
export function DataTableRoot<T extends RowData>({
  table,
  appearance,
  loading,
  loadingIndicator,
  onScrollBottom,
  onRowClick,
  getRowProps,
  groupBy,
  renderGroupHeader,
  hideHeader,
  stickyHeader,
  horizontalLayout,
  className,
  children,
  ...attributes
}: DataTableRootProps<T>) {
  const settings: DataTableSettings<T> = {
    table,
    appearance,
    loading,
    loadingIndicator,
    onScrollBottom,
    onRowClick,
    getRowProps,
    groupBy,
    renderGroupHeader,
    hideHeader,
    stickyHeader,
    horizontalLayout,
  }
  return (
    <div className={cn('flex flex-col', className)} {...attributes}>
      <DataTableProvider value={{ ...settings, modelOptions: table.options }}>
        {children}
      </DataTableProvider>
    </div>
  )
}

export type DataTableProps = Omit<ComponentPropsWithRef<typeof TableRoot>, 'appearance' | 'loading'>

export function DataTable({ children, ref, ...attributes }: DataTableProps) {
  const settings = useSettings('DataTable')
  const { appearance, loading, onScrollBottom, horizontalLayout, hideHeader, groupBy } = settings
  const root = useRef<HTMLDivElement>(null)
  useImperativeHandle(ref, () => root.current as HTMLDivElement)
  useLoadUntilFull(root, {
    content: settings.table.getRowModel().rows,
    loadMore: loading ? undefined : onScrollBottom,
  })
  return (
    <TableRoot
      appearance={appearance}
      loading={loading}
      onScrollBottom={onScrollBottom}
      horizontalLayout={horizontalLayout}
      {...attributes}
      ref={root}
    >
      <Table>
        <DataTableColGroup />
        {!hideHeader && <DataTableHeader />}
        {groupBy ? <DataTableGroupedBody /> : <DataTableBody />}
      </Table>
      <DataTableLoadingIndicator />
      {children}
    </TableRoot>
  )
}

export function DataTableColGroup() {
  const { table } = useSettings('DataTableColGroup')
  return (
    <TableColGroup>
      {table.getVisibleLeafColumns().map(({ id, columnDef: { meta } }) => (
        <TableCol key={id} hideBelow={meta?.hideBelow} className={meta?.className} />
      ))}
    </TableColGroup>
  )
}

export function DataTableHeader(attributes: ComponentPropsWithRef<'thead'>) {
  const { table, stickyHeader } = useSettings('DataTableHeader')
  return (
    <TableHeader {...attributes}>
      <ModelHeaderRows table={table} stickyHeader={stickyHeader} />
    </TableHeader>
  )
}

export function DataTableBody(attributes: ComponentPropsWithRef<'tbody'>) {
  const { table } = useSettings('DataTableBody')
  return (
    <TableBody {...attributes}>
      {table.getRowModel().rows.map(row => (
        <DataTableRow key={row.id} row={row} />
      ))}
    </TableBody>
  )
}

export function DataTableGroupedBody(attributes: ComponentPropsWithRef<'tbody'>) {
  const { table, groupBy, renderGroupHeader } = useSettings('DataTableGroupedBody')
  const groups = groupNeighbours(table.getRowModel().rows, row => groupBy?.(row) ?? '')
  return (
    <TableBody {...attributes}>
      {groups.map(({ key, first, rows }) => [
        <TableGroupHeaderRow key={`${first.id} group`} colSpan={first.getVisibleCells().length}>
          {renderGroupHeader ? renderGroupHeader(first, rows.length) : key}
        </TableGroupHeaderRow>,
        ...rows.map(row => <DataTableRow key={row.id} row={row} />),
      ])}
    </TableBody>
  )
}

export function DataTableRow<T extends RowData>({ row }: { row: Row<T> }) {
  const { onRowClick, getRowProps } = useSettings('DataTableRow')
  return (
    <TableRow
      {...getRowProps?.(row)}
      clickable={Boolean(onRowClick)}
      onClick={onRowClick && (() => onRowClick(row))}
    >
      <ModelCells row={row} />
    </TableRow>
  )
}

export function DataTableLoadingIndicator() {
  const {
    onScrollBottom,
    loading,
    loadingIndicator = 'spinner',
  } = useSettings('DataTableLoadingIndicator')
  if (!onScrollBottom || !loading || loadingIndicator === 'none') return null
  return loadingIndicator === 'spinner' ? <TableLoadingRow /> : loadingIndicator
}

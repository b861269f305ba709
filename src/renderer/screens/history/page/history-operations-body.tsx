import type { Table } from '@tanstack/react-table'
import type { Virtualizer } from '@tanstack/react-virtual'
import { useTranslation } from '#core/display/use-translation.ts'
import { VirtualTableRows } from '#design/norva/long-lists/virtual-table-rows.tsx'
import { TableBody } from '#design/norva/tables/table.tsx'
import { TableGroupHeaderRow } from '#design/norva/tables/table-rows.tsx'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { HistoryOperationRow } from '../rows/history-operation-row.ts'
import { HistoryTableRow } from '../rows/history-table-row.tsx'
import type { FlatItem } from './flat-items.ts'

type Props = {
  table: Table<HistoryOperationRow>
  rowVirtualizer: Virtualizer<HTMLDivElement, Element>
  flatItems: readonly FlatItem[]
  columnCount: number
  onRowClick(row: HistoryOperationRow): void
}

export function HistoryOperationsBody(props: Props) {
  const { table, rowVirtualizer, flatItems, columnCount, onRowClick } = props
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)

  function renderRow(place: number) {
    const item = flatItems[place]
    if (item === undefined) return null
    if (typeof item === 'number') {
      const row = table.getRowModel().rows[item]
      return row && <HistoryTableRow key={row.id} row={row} onRowClick={onRowClick} />
    }
    const [key, text] =
      item.type === 'day-header'
        ? [item.day.toISOString(), item.day.toLocaleDateString(locale, { dateStyle: 'full' })]
        : [item.labelKey, t(item.labelKey, { count: item.count })]
    return (
      <TableGroupHeaderRow key={key} colSpan={columnCount}>
        {text}
      </TableGroupHeaderRow>
    )
  }

  return (
    <TableBody data-testid="history-table-body">
      <VirtualTableRows virtualizer={rowVirtualizer} renderRow={renderRow} />
    </TableBody>
  )
}

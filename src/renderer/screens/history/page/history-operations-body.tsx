import type { Table } from '@tanstack/react-table'
import type { Virtualizer } from '@tanstack/react-virtual'
import { useTranslation } from '#core/display/use-translation.ts'
import { TableBody } from '#design/norva/tables/table.tsx'
import { TableGroupHeaderRow } from '#design/norva/tables/table-rows.tsx'
import { VirtualTableRows } from '../../../shell/layout/lists/virtual-table-rows.tsx'
import { localeSelector } from '../../../shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '../../../shell/store/use-store.ts'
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
    switch (item?.type) {
      case 'section-header':
        return (
          <TableGroupHeaderRow key={item.labelKey} colSpan={columnCount}>
            {t(item.labelKey, { count: item.count })}
          </TableGroupHeaderRow>
        )
      case 'day-header':
        return (
          <TableGroupHeaderRow key={item.day.toISOString()} colSpan={columnCount}>
            {item.day.toLocaleDateString(locale, { dateStyle: 'full' })}
          </TableGroupHeaderRow>
        )
      case 'operation': {
        const row = table.getRowModel().rows[item.index]
        return row && <HistoryTableRow key={row.id} row={row} onRowClick={onRowClick} />
      }
    }
  }

  return (
    <TableBody data-testid="history-table-body">
      <VirtualTableRows
        virtualizer={rowVirtualizer}
        columnCount={columnCount}
        renderRow={renderRow}
      />
    </TableBody>
  )
}

import type { Table as TableModel } from '@tanstack/react-table'
import type { Virtualizer } from '@tanstack/react-virtual'
import type { RefObject } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Clock } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import { Table } from '#design/norva/tables/table.tsx'
import { TableRoot } from '#design/norva/tables/table-root.tsx'
import type { HistoryOperationRow } from '../rows/history-operation-row.ts'
import { HistoryTableHeader } from '../rows/history-table.tsx'
import type { FlatItem } from './flat-items.ts'
import { HistoryOperationsBody } from './history-operations-body.tsx'

export type HistoryOperationsTableProps = {
  table: TableModel<HistoryOperationRow>
  parentRef: RefObject<HTMLDivElement | null>
  rowVirtualizer: Virtualizer<HTMLDivElement, Element>
  flatItems: readonly FlatItem[]
  onRowClick(row: HistoryOperationRow): void
}

/** Fills what is left of its column and scrolls by itself. */
export function HistoryOperationsTable({ parentRef, ...body }: HistoryOperationsTableProps) {
  const { t } = useTranslation()
  if (body.flatItems.length === 0)
    return (
      <div data-testid="history-empty-state" className="grow">
        <MessagePage
          icon={Clock}
          title={t('history.emptyState.title')}
          description={t('history.emptyState.description')}
        />
      </div>
    )
  const columnCount = body.table.getVisibleLeafColumns().length
  return (
    <TableRoot
      ref={parentRef}
      appearance="plain"
      className="min-h-0 scrollbar-custom overflow-auto"
      data-testid="history-table"
    >
      <Table>
        <HistoryTableHeader stickyHeader />
        <HistoryOperationsBody columnCount={columnCount} {...body} />
      </Table>
    </TableRoot>
  )
}

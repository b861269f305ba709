import type { Table as TableModel } from '@tanstack/react-table'
import type { Virtualizer } from '@tanstack/react-virtual'
import type { RefObject } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Clock } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import { Table } from '#design/norva/tables/table.tsx'
import { TableRoot } from '#design/norva/tables/table-root.tsx'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import type { HistoryOperationRow } from '../rows/history-operation-row.ts'
import { HistoryTableHeader } from '../rows/history-table.tsx'
import type { FlatItem } from './flat-items.ts'
import { HistoryOperationsBody } from './history-operations-body.tsx'

export type HistoryOperationsTableProps = {
  table: TableModel<HistoryOperationRow>
  parentRef: RefObject<HTMLDivElement | null>
  rowVirtualizer: Virtualizer<HTMLDivElement, Element>
  flatItems: readonly FlatItem[]
  /** There are operations, but the user's filters leave none. */
  isHidden: boolean
  onRowClick(row: HistoryOperationRow): void
}

/** Fills what is left of its column and scrolls by itself. */
export function HistoryOperationsTable(props: HistoryOperationsTableProps) {
  const { parentRef, isHidden, ...body } = props
  if (body.flatItems.length === 0) return <EmptyHistory isHidden={isHidden} />
  const columnCount = body.table.getVisibleLeafColumns().length
  return (
    <TableRoot
      ref={parentRef}
      appearance="plain"
      className="min-h-[240px] scrollbar-custom overflow-auto"
      data-testid="history-table"
    >
      <Table>
        <HistoryTableHeader stickyHeader />
        <HistoryOperationsBody columnCount={columnCount} {...body} />
      </Table>
    </TableRoot>
  )
}

function EmptyHistory({ isHidden }: { isHidden: boolean }) {
  const { t } = useTranslation()
  const openSettings = useWayTo('/settings/accounts')
  const text = isHidden ? 'history.hiddenState' : 'history.emptyState'
  return (
    <div data-testid="history-empty-state" className="grow">
      <MessagePage icon={Clock} title={t(`${text}.title`)} description={t(`${text}.description`)}>
        {isHidden && openSettings && (
          <ActionButton appearance="gray" onClick={openSettings}>
            {t('history.hiddenState.settings')}
          </ActionButton>
        )}
      </MessagePage>
    </div>
  )
}

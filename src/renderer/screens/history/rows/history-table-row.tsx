import type { Row } from '@tanstack/react-table'
import { memo } from 'react'
import { ModelCells } from '#design/norva/data-tables/model-rows.tsx'
import { TableRow } from '#design/norva/tables/table-rows.tsx'
import type { HistoryOperationRow } from './history-operation-row.ts'

type Props = { row: Row<HistoryOperationRow>; onRowClick(row: HistoryOperationRow): void }

/** While a list scrolls, the rows that stay in sight are not drawn again. */
export const HistoryTableRow = memo(({ row, onRowClick }: Props) => (
  <TableRow clickable onClick={() => onRowClick(row.original)}>
    <ModelCells row={row} />
  </TableRow>
))

import type { Row, RowData, Table as TableModel } from '@tanstack/react-table'
import { Table, TableBody, TableHeader } from '../tables/table.tsx'
import { TableRoot } from '../tables/table-root.tsx'
import { TableRow } from '../tables/table-rows.tsx'
import { ModelCells, ModelHeaderRows } from './model-rows.tsx'

const CONTROLS =
  'button:not([data-row-button]), a[href], input, textarea, select, [contenteditable="true"]'

export type DesktopDataTableProps<T extends RowData> = {
  table: TableModel<T>
  onRowClick?: (row: Row<T>) => void
}

/** Fills what is left of its column; clicks on the controls in a row are theirs alone. */
export const DesktopDataTable = <T extends RowData>({
  table,
  onRowClick,
}: DesktopDataTableProps<T>) => (
  <TableRoot appearance="plain" className="mb-32 min-h-0 grow overflow-auto">
    <Table>
      <TableHeader>
        <ModelHeaderRows table={table} />
      </TableHeader>
      <TableBody>
        {table.getRowModel().rows.map(row => (
          <TableRow
            key={row.id}
            clickable={Boolean(onRowClick)}
            onClick={event => {
              if (!isOnControl(event.target)) onRowClick?.(row)
            }}
          >
            <ModelCells row={row} />
          </TableRow>
        ))}
      </TableBody>
    </Table>
  </TableRoot>
)

function isOnControl(target: EventTarget): boolean {
  const element = target instanceof Element ? target : (target as Node).parentElement
  return Boolean(element?.closest(CONTROLS))
}

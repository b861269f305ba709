import type { ColumnDef, Table } from '@tanstack/react-table'
import { type ComponentProps, type ComponentType, type ReactNode, Suspense } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useDataTable } from '#design/norva/data-tables/use-data-table.ts'
import { TableHeader } from '#design/norva/tables/table.tsx'
import { TableHeaderCell } from '#design/norva/tables/table-cells.tsx'
import { TableHeaderRow } from '#design/norva/tables/table-rows.tsx'
import { useFamilyDetails } from '../drawer/use-operation-amount.ts'
import { CounterValueCell, CryptoAmountCell } from './amount-cells.tsx'
import type { HistoryOperationRow } from './history-operation-row.ts'
import { getLazyRowModel } from './lazy-row-model.ts'
import { CounterpartyCell, OperationTypeCell } from './operation-cells.tsx'

type RowAmountProps = {
  row: HistoryOperationRow
  cell: ComponentType<ComponentProps<typeof CounterValueCell>>
  className: string
}

/** What the balance has changed by; or what the family shows for it, such as a stake that has moved. */
function RowAmount({ row, cell: Cell, className }: RowAmountProps) {
  const { operation, account, currency, amount, date } = row
  const draw = (shown: BigNumber, alwaysShowSign = false) => (
    <Cell
      alwaysShowSign={alwaysShowSign}
      currency={currency}
      balance={shown}
      date={date}
      className={className}
    />
  )
  const change = draw(amount, true)
  return (
    <Suspense fallback={change}>
      <FamilyAmount operation={operation} account={account} draw={draw}>
        {change}
      </FamilyAmount>
    </Suspense>
  )
}

type FamilyAmountProps = Pick<HistoryOperationRow, 'operation' | 'account'> & {
  draw(amount: BigNumber): ReactNode
  children: ReactNode
}

function FamilyAmount({ operation, account, draw, children }: FamilyAmountProps) {
  const Amount = useFamilyDetails(account)?.amountCell?.[operation.type]
  if (!Amount) return children
  return (
    <Amount operation={operation} account={account}>
      {amount => draw(amount)}
    </Amount>
  )
}

export const historyTableColumns: ColumnDef<HistoryOperationRow>[] = [
  {
    accessorKey: 'type',
    enableSorting: false,
    cell: ({ row }) => <OperationTypeCell row={row.original} />,
  },
  {
    accessorKey: 'address',
    enableSorting: false,
    meta: { align: 'end', hideBelow: 'md' },
    cell: ({ row }) => <CounterpartyCell row={row.original} />,
  },
  {
    accessorKey: 'amount',
    enableSorting: false,
    meta: { align: 'end' },
    cell: ({ row: { original } }) => (
      <RowAmount
        row={original}
        cell={CryptoAmountCell}
        className={original.amount.isPositive() && !original.amount.isZero() ? 'text-success' : ''}
      />
    ),
  },
  {
    id: 'value',
    accessorKey: 'amount',
    enableSorting: false,
    meta: { align: 'end' },
    cell: ({ row: { original } }) => (
      <RowAmount row={original} cell={CounterValueCell} className="text-muted" />
    ),
  },
]

/** For lists whose rows do not stand below their day. */
const datedColumns: typeof historyTableColumns = [
  {
    accessorKey: 'type',
    enableSorting: false,
    cell: ({ row }) => <OperationTypeCell isDated row={row.original} />,
  },
  ...historyTableColumns.slice(1),
]

/** Its rows are made one by one as they are read: do not walk all of a long history. */
export function useHistoryTable(
  rows: HistoryOperationRow[],
  { isDated = false } = {},
): Table<HistoryOperationRow> {
  return useDataTable({
    data: rows,
    columns: isDated ? datedColumns : historyTableColumns,
    getRowId: ({ id }) => id,
    getCoreRowModel: getLazyRowModel(),
    // Filtering walks all rows, even with no filter set.
    getFilteredRowModel: undefined,
  })
}

export function HistoryTableHeader({ stickyHeader = false }) {
  const { t } = useTranslation()
  return (
    <TableHeader>
      <TableHeaderRow stickyHeader={stickyHeader}>
        <TableHeaderCell>{t('history.columns.type')}</TableHeaderCell>
        <TableHeaderCell align="end" hideBelow="md">
          {t('history.columns.address')}
        </TableHeaderCell>
        <TableHeaderCell align="end">{t('history.columns.amount')}</TableHeaderCell>
        <TableHeaderCell align="end">{t('history.columns.value')}</TableHeaderCell>
      </TableHeaderRow>
    </TableHeader>
  )
}

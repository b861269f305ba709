import type { ColumnDef } from '@tanstack/react-table'
import { useState } from 'react'
import { Link } from '../controls/link.tsx'
import { TableInfoIcon } from '../tables/table-cells.tsx'
import { RowButton } from '../tables/table-rows.tsx'
import { DataTable, DataTableRoot } from './data-table.tsx'
import { DesktopDataTable } from './desktop-data-table.tsx'
import { useDataTable } from './use-data-table.ts'

type Payment = { id: number; day: string; to: string; amount: number }

const recipients = ['Ada', 'Grace', 'Linus', 'Barbara', 'Edsger']
const makePayments = (count: number): Payment[] =>
  Array.from({ length: count }, (_, id) => ({
    id,
    day: `${30 - Math.floor(id / 4)} June`,
    to: recipients[(id * 7) % 5] ?? '',
    amount: ((id * 37) % 100) + 0.5,
  }))

const columns: ColumnDef<Payment>[] = [
  {
    accessorKey: 'to',
    header: 'Recipient',
    cell: ({ row }) => <RowButton>{row.original.to}</RowButton>,
  },
  { accessorKey: 'day', header: 'Day', enableSorting: false, meta: { hideBelow: 'md' } },
  {
    accessorKey: 'amount',
    header: 'Amount',
    cell: ({ row }) => `$${row.original.amount.toFixed(2)}`,
    meta: { align: 'end', headerTrailingContent: <TableInfoIcon aria-label="About amounts" /> },
  },
]

/** A service that answers after a while, at last without anything new. */
function usePages({ size, total }: { size: number; total: number }) {
  const [data, setData] = useState(() => makePayments(size))
  const [isLoading, setLoading] = useState(false)
  const [requests, setRequests] = useState(0)
  function loadMore() {
    setRequests(requests + 1)
    setLoading(true)
    setTimeout(() => {
      if (data.length < total) setData(makePayments(Math.min(data.length + size, total)))
      setLoading(false)
    }, 300)
  }
  return { data, isLoading, requests, loadMore }
}

/** Grows by a page whenever its end is near. */
export function Grouped() {
  const { data, isLoading, loadMore } = usePages({ size: 12, total: 1000 })
  const [opened, open] = useState('')
  const table = useDataTable({ data, columns })
  return (
    <DataTableRoot
      table={table}
      loading={isLoading}
      onScrollBottom={loadMore}
      onRowClick={row => open(row.id)}
      getRowProps={row => ({ active: row.id === opened })}
      groupBy={row => row.original.day}
      renderGroupHeader={(first, count) => `${first.original.day} (${count})`}
    >
      <DataTable data-testid="payments" className="h-400" />
    </DataTableRoot>
  )
}

/** The first page leaves room, so that nothing can be scrolled. */
export function SmallPages({ total = 1000 }) {
  const { data, isLoading, requests, loadMore } = usePages({ size: 2, total })
  const table = useDataTable({ data, columns })
  return (
    <DataTableRoot table={table} loading={isLoading} onScrollBottom={loadMore}>
      <DataTable className="h-400" />
      <output>
        {data.length} rows, {requests} requests
      </output>
    </DataTableRoot>
  )
}

export const FewRows = () => <SmallPages total={4} />

const linked: ColumnDef<Payment>[] = [
  ...columns,
  {
    id: 'receipt',
    header: 'Receipt',
    cell: ({ row }) => (
      <Link href="#receipt" appearance="accent">
        {row.id}.pdf
      </Link>
    ),
  },
]

export function Desktop() {
  const [data] = useState(() => makePayments(12))
  const [opened, open] = useState('none')
  const table = useDataTable({ data, columns: linked })
  return (
    <div className="flex h-400 flex-col gap-8">
      <p>Opened: {opened}</p>
      <DesktopDataTable table={table} onRowClick={row => open(row.id)} />
    </div>
  )
}

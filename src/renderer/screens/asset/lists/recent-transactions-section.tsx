import { type ReactNode, useMemo } from 'react'
import { shallowEqual } from 'react-redux'
import { useNavigate } from 'react-router'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Table, TableBody } from '#design/norva/tables/table.tsx'
import { TableRoot } from '#design/norva/tables/table-root.tsx'
import { openHistoryRow } from '#renderer/screens/history/drawer/open-operation-details.ts'
import { filterAccountsByIds, hasOperations } from '#renderer/screens/history/rows/account-ids.ts'
import type { HistoryOperationRow } from '#renderer/screens/history/rows/history-operation-row.ts'
import {
  HistoryTableHeader,
  useHistoryTable,
} from '#renderer/screens/history/rows/history-table.tsx'
import { HistoryTableRow } from '#renderer/screens/history/rows/history-table-row.tsx'
import { useHistoryOperations } from '#renderer/screens/history/rows/use-history-operations.ts'
import { makeBackPathState } from '#renderer/shell/routes/back-path.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AssetSectionHeader } from '../asset-section-header.tsx'

const SHOWN_ROWS = 3

export type RecentTransactionsProps = {
  title: string
  /** Of accounts and token accounts. Left out, all of them. */
  accountIds?: readonly string[]
  trackingPage: string
  trackingCurrencyId?: string
  /** Where the back button of the history page leads. */
  backPath: string
  /** Stands there when nothing has happened yet. */
  fallback?: ReactNode
}

/** The newest operations of some accounts, and the way to all of them. */
export function RecentTransactionsSection({ title, fallback, ...input }: RecentTransactionsProps) {
  const { t } = useTranslation()
  const { rows, isHidden, openHistory, openOperation } = useRecentTransactions(input)
  const table = useHistoryTable(rows, { isDated: true })
  if (rows.length === 0 && !isHidden) return fallback
  return (
    <section className="flex flex-col gap-12">
      <AssetSectionHeader title={title} onSeeAll={openHistory} />
      {isHidden ? (
        <p className="body-2 text-muted">{t('history.hiddenState.title')}</p>
      ) : (
        <TableRoot appearance="plain">
          <Table>
            <HistoryTableHeader />
            <TableBody>
              {table.getRowModel().rows.map(row => (
                <HistoryTableRow key={row.id} row={row} onRowClick={openOperation} />
              ))}
            </TableBody>
          </Table>
        </TableRoot>
      )}
    </section>
  )
}

type Input = Omit<RecentTransactionsProps, 'title' | 'fallback'>

function useRecentTransactions({ accountIds, backPath, ...tracking }: Input) {
  const { trackingPage: page, trackingCurrencyId: currency } = tracking
  const navigate = useNavigate()
  const joinedIds = accountIds?.join(',')
  const ids = useMemo(
    () => (joinedIds === undefined ? undefined : new Set(joinedIds ? joinedIds.split(',') : [])),
    [joinedIds],
  )
  const accounts = useAppSelector(
    state => (ids ? filterAccountsByIds(accountsSelector(state), ids) : accountsSelector(state)),
    shallowEqual, // the sync of another account changes nothing here
  )
  const operations = useHistoryOperations(accounts)
  const rows = useMemo(() => takeFirst(operations, ids), [operations, ids])

  return {
    rows,
    /** By the user's filters, all of them. */
    isHidden: rows.length === 0 && hasOperations(accounts, ids),
    openOperation: (row: HistoryOperationRow) => openHistoryRow(row, { page, currency }),
    openHistory() {
      void track('button_clicked', { button: 'Transactions', currency, page })
      const query = accountIds ? `?accountIds=${accountIds.map(getAccountAlias).join()}` : ''
      void navigate(`/history${query}`, makeBackPathState('historyBackPath', backPath))
    },
  }
}

/** A history may have 100,000 rows, of which the first few are wanted. */
function takeFirst(
  operations: readonly HistoryOperationRow[],
  ids: ReadonlySet<string> | undefined,
): HistoryOperationRow[] {
  const rows: HistoryOperationRow[] = []
  for (const row of operations) {
    if (rows.length === SHOWN_ROWS) break
    if (!ids || ids.has(row.account.id)) rows.push(row)
  }
  return rows
}

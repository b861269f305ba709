import { useEffect, useMemo, useState } from 'react'
import { shallowEqual } from 'react-redux'
import { useSearchParams } from 'react-router'
import { useVirtualRows } from '#design/norva/long-lists/use-virtual-rows.ts'
import { useContacts } from '#packages/contacts/entity-contact/use-contacts.ts'
import { filterContactOperations } from '#packages/pay/flow-pay-contacts/pay-contacts.ts'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { getSafeBackPath } from '#renderer/shell/routes/back-path.ts'
import { useBackNavigation } from '#renderer/shell/routes/use-back-navigation.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { findAccountIdByAlias } from '#renderer/shell/store/accounts/use-account-id-by-alias.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch, useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { openHistoryRow } from '../drawer/open-operation-details.ts'
import { markOperationsAsSeen } from '../history.slice.ts'
import {
  collectAccountIdsWithSubAccounts,
  filterAccountsByIds,
  filterRowsByAccountIds,
  hasOperations,
  parseAccountIdsParam,
} from '../rows/account-ids.ts'
import type { HistoryOperationRow } from '../rows/history-operation-row.ts'
import { useHistoryTable } from '../rows/history-table.tsx'
import { useHistoryOperations } from '../rows/use-history-operations.ts'
import { listFlatItems } from './flat-items.ts'
import { useHistoryTab } from './use-history-tab.ts'

const ROW_HEIGHT = 64
const HEADER_HEIGHT = 40

export type HistoryPageViewModel = ReturnType<typeof useHistoryPage>

export function useHistoryPage() {
  const dispatch = useAppDispatch()
  const [search] = useSearchParams()
  const accountIds = search.get('accountIds')
  const contactId = search.get('contactId')
  const contact = useContacts().find(({ id }) => id === contactId)
  const { all, isHidden } = useRowsOf(accountIds)
  const rows = useRowsWith(contactId === null ? 'anybody' : contact, all)
  const { timeZone } = new Intl.DateTimeFormat().resolvedOptions()
  const flatItems = listFlatItems(rows, timeZone)
  const { scroller: parentRef, virtualizer: rowVirtualizer } = useVirtualRows(
    flatItems.length,
    index => (typeof flatItems[index] === 'number' ? ROW_HEIGHT : HEADER_HEIGHT),
  )
  const tabs = useHistoryTab()
  const showsAll = accountIds === null && contactId === null
  useMarkAsSeen(showsAll && tabs.historyTab === 'crypto')

  // Later operations make no new page view.
  const [counted] = useState(() => ({
    operationsCount: rows.length,
    hasPendingOperations: rows.some(({ isPending }) => isPending),
  }))
  return {
    ...useBackNavigation(state => getSafeBackPath(state, 'historyBackPath')),
    ...counted,
    ...tabs,
    /** Whose payments these are, if they are not everybody's. */
    contact,
    table: useHistoryTable(rows),
    parentRef,
    rowVirtualizer,
    flatItems,
    isHidden,
    onRowClick: openRow,
    onExport: () => void dispatch(openModal('MODAL_EXPORT_OPERATIONS')),
  }
}

const openRow = (row: HistoryOperationRow) =>
  openHistoryRow(row, { page: 'OperationList', currency: row.currency.id })

/** Of all accounts, or of those that the address names by their aliases: "alias,alias". */
function useRowsOf(accountIds: string | null) {
  const { getState } = useAppStore()
  const ids = useMemo(() => {
    const list = parseAccountIdsParam(accountIds)
    return list && new Set(list.map(alias => findAccountIdByAlias(getState(), alias) ?? alias))
  }, [accountIds, getState])
  const accounts = useAppSelector(
    state => (ids ? filterAccountsByIds(accountsSelector(state), ids) : accountsSelector(state)),
    ids ? shallowEqual : undefined,
  )
  const rows = useHistoryOperations(accounts)
  return useMemo(() => {
    const all = ids
      ? filterRowsByAccountIds(rows, collectAccountIdsWithSubAccounts(accounts, ids))
      : rows
    return { all, isHidden: all.length === 0 && hasOperations(accounts, ids) }
  }, [rows, accounts, ids])
}

/** Nothing for a contact that is gone. */
function useRowsWith(
  contact: Contact | 'anybody' | undefined,
  rows: HistoryOperationRow[],
): HistoryOperationRow[] {
  return useMemo(() => {
    if (contact === 'anybody') return rows
    return contact ? filterContactOperations(contact, rows) : []
  }, [contact, rows])
}

/** Only on leaving: until then the marks tell what is new. */
function useMarkAsSeen(showsAll: boolean): void {
  const dispatch = useAppDispatch()
  useEffect(() => {
    if (showsAll) return () => void dispatch(markOperationsAsSeen())
  }, [dispatch, showsAll])
}

import { memo } from 'react'
import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useVirtualRows } from '#design/norva/long-lists/use-virtual-rows.ts'
import { VirtualTableRows } from '#design/norva/long-lists/virtual-table-rows.tsx'
import { Table, TableBody, TableHeader } from '#design/norva/tables/table.tsx'
import { TableCell, TableHeaderCell } from '#design/norva/tables/table-cells.tsx'
import { TableRoot } from '#design/norva/tables/table-root.tsx'
import { TableHeaderRow, TableRow } from '#design/norva/tables/table-rows.tsx'
import { AccountRowActionCell } from './account-row-action-cell.tsx'
import { AccountRowCurrenciesCell } from './account-row-currencies-cell.tsx'
import { AccountRowNameCell } from './account-row-name-cell.tsx'
import { AccountRowValueCell } from './account-row-value-cell.tsx'
import { AddressRowActionsContext } from './address-row-actions.ts'
import { useAddressRowDialogs } from './use-address-row-dialogs.tsx'

type Props = {
  rows: AccountLike[]
  lookupParentAccount(id: string): Account | undefined
  onAccountClick(account: AccountLike, parentAccount?: Account): void
}

const ROW_HEIGHT = 64
const HEADER_HEIGHT = 48
/** As many stay in sight in a low window. */
const LEAST_ROWS = 3

/** Fills what is left of its column and scrolls by itself. */
export function AddressTable({ rows, lookupParentAccount, onAccountClick }: Props) {
  const { t } = useTranslation()
  const { actions, dialogs } = useAddressRowDialogs()
  const { scroller, virtualizer } = useVirtualRows(rows.length, () => ROW_HEIGHT)

  function renderRow(index: number) {
    const row = rows[index]
    if (!row) return null
    const parent = hasTokenAccountType(row) ? lookupParentAccount(row.parentId) : undefined
    return <AddressRow key={row.id} row={row} parentAccount={parent} onClick={onAccountClick} />
  }

  return (
    <AddressRowActionsContext value={actions}>
      <TableRoot
        ref={scroller}
        appearance="plain"
        className="scrollbar-custom overflow-auto"
        style={{ minHeight: HEADER_HEIGHT + Math.min(rows.length, LEAST_ROWS) * ROW_HEIGHT }}
      >
        <Table>
          <TableHeader>
            <TableHeaderRow>
              <TableHeaderCell>{t('cryptoAddresses.table.account')}</TableHeaderCell>
              <TableHeaderCell className="w-1/4">
                {t('cryptoAddresses.table.assets')}
              </TableHeaderCell>
              <TableHeaderCell align="end" className="w-1/4">
                {t('cryptoAddresses.table.value')}
              </TableHeaderCell>
              <TableHeaderCell className="w-64">
                <span className="sr-only">{t('cryptoAddresses.table.actions')}</span>
              </TableHeaderCell>
            </TableHeaderRow>
          </TableHeader>
          <TableBody>
            <VirtualTableRows virtualizer={virtualizer} renderRow={renderRow} />
          </TableBody>
        </Table>
      </TableRoot>
      {dialogs}
    </AddressRowActionsContext>
  )
}

type RowProps = {
  row: AccountLike
  parentAccount: Account | undefined
  onClick: Props['onAccountClick']
}

/** While the table scrolls, the rows that stay in sight are not drawn again. */
const AddressRow = memo(({ row, parentAccount, onClick }: RowProps) => (
  <TableRow clickable className="group/address" onClick={() => onClick(row, parentAccount)}>
    <TableCell>
      <AccountRowNameCell row={row} parentAccount={parentAccount} />
    </TableCell>
    <TableCell>
      <AccountRowCurrenciesCell row={row} />
    </TableCell>
    <TableCell align="end">
      <AccountRowValueCell row={row} />
    </TableCell>
    <TableCell align="end">
      <AccountRowActionCell row={row} />
    </TableCell>
  </TableRow>
))

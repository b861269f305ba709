import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { LinkingProvider } from '#core/browser/use-links.tsx'
import { receiveRates } from '#core/countervalues/countervalues.ts'
import type { Account } from '#core/model/account.ts'
import { Table, TableBody } from '#design/norva/tables/table.tsx'
import { TableRoot } from '#design/norva/tables/table-root.tsx'
import { DrawerProvider } from '#renderer/shell/drawer/drawer-provider.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { openOperationDetails } from './drawer/open-operation-details.ts'
import { initHistory } from './history.slice.ts'
import { HistoryTableHeader, useHistoryTable } from './rows/history-table.tsx'
import { HistoryTableRow } from './rows/history-table-row.tsx'
import { useHistoryOperations } from './rows/use-history-operations.ts'

const ours = '0x9858EfFD232B4033E47d90003D41EC34EcaEda94'
const theirs = '0x6Fac4D18c912343BF86fa7049364Dd4E424Ab9C0'
const ether = (amount: number) => new BigNumber(amount).shiftedBy(18)
const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000)

function makeAccount(): Account {
  const account = makeTestAccount(ours, { blockHeight: 1000 })
  const token = makeTestTokenAccount(account)
  const sent = { senders: [ours], recipients: [theirs], fee: ether(0.0004) }
  const make = (hash: string, fields: Partial<ReturnType<typeof makeTestOperation>>) =>
    makeTestOperation(account.id, { hash: hash.repeat(32), blockHeight: 900, ...sent, ...fields })
  token.operations = [
    {
      ...make('b2', { value: new BigNumber(120_500_000), date: hoursAgo(26) }),
      accountId: token.id,
      id: 'token',
    },
  ]
  return {
    ...account,
    subAccounts: [token],
    pendingOperations: [
      make('a1', { value: ether(0.2504), blockHeight: null, date: hoursAgo(0.1) }),
    ],
    operations: [
      make('a2', {
        type: 'IN',
        value: ether(1.5),
        senders: [theirs],
        recipients: [ours],
        date: hoursAgo(5),
      }),
      make('a3', { value: ether(0.0004), hasFailed: true, date: hoursAgo(20) }),
      make('b2', { type: 'FEES', value: ether(0.0004), date: hoursAgo(26) }),
      make('a5', {
        value: ether(3),
        recipients: Array.from({ length: 5 }, (_, index) => theirs.replace('0x6', `0x${index}`)),
        extra: { memo: 'Rent for June', nonce: 17 },
        date: hoursAgo(50),
      }),
    ],
  }
}

function InWallet({ children }: { children: ReactNode }) {
  const [store] = useState(() => {
    const store = createStore()
    store.dispatch(replaceAccounts([makeAccount()]))
    store.dispatch(initHistory({ lastSeenOperationDate: hoursAgo(12).toISOString() }))
    const day = (time: Date) => time.toISOString().slice(0, 10)
    const daily = Object.fromEntries(
      [0, 24, 48, 72].map(hours => [day(hoursAgo(hours)), 2400 - hours]),
    )
    const history = { daily, hourly: {}, askedFrom: '', askedTo: '' }
    store.dispatch(
      receiveRates({ 'USD ethereum': { latest: { price: 2500, time: Date.now() }, history } }),
    )
    return store
  })
  return (
    <Provider store={store}>
      <LinkingProvider linking={{ openExternal: async () => undefined }}>
        <DrawerProvider>{children}</DrawerProvider>
      </LinkingProvider>
    </Provider>
  )
}

export const History = () => (
  <InWallet>
    <HistoryTable />
  </InWallet>
)

function HistoryTable() {
  const table = useHistoryTable(useHistoryOperations(useAppSelector(accountsSelector)))
  return (
    <TableRoot appearance="plain">
      <Table>
        <HistoryTableHeader />
        <TableBody>
          {table.getRowModel().rows.map(row => (
            <HistoryTableRow
              key={row.id}
              row={row}
              onRowClick={({ operation, account }) =>
                openOperationDetails({ operationId: operation.id, accountId: account.id })
              }
            />
          ))}
        </TableBody>
      </Table>
    </TableRoot>
  )
}

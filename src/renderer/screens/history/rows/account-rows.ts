import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'
import { expandOperation, isOperationConfirmed } from '#core/operations/operation-parts.ts'
import { getCurrencySettingsDefaults } from '#renderer/shell/store/settings/currency-settings.ts'
import type { SettingsState } from '#renderer/shell/store/settings/settings-state.ts'
import { HistoryOperationRow } from './history-operation-row.ts'
import { mergeNewestFirst } from './merge-newest-first.ts'
import type { OperationFilter } from './operation-filter.ts'

export type CurrenciesSettings = SettingsState['currenciesSettings']
type Reading = Generator<undefined, HistoryOperationRow[]>
type Known = { confirmations: number; filter: OperationFilter } & (
  | { rows: HistoryOperationRow[] }
  | { rows?: undefined; reading: Reading }
)

const knownRows = new WeakMap<Account, Known>()

/** So many operations are read before anybody looks at the clock. */
const STRIDE = 500

/**
 * The rows of an account and its token accounts, newest first. They stay the same list until the
 * account changes, so that the sync of one account costs nothing for the others.
 */
export function getAccountRows(
  account: Account,
  currenciesSettings: CurrenciesSettings,
  filter: OperationFilter,
): HistoryOperationRow[] {
  return readAccountRows(account, currenciesSettings, filter, Number.POSITIVE_INFINITY) ?? []
}

/** Gives nothing when the time (of `performance.now`) is over. The next call goes on from there. */
export function readAccountRows(
  account: Account,
  currenciesSettings: CurrenciesSettings,
  filter: OperationFilter,
  end: number,
): HistoryOperationRow[] | undefined {
  const confirmations = getRequiredConfirmations(account, currenciesSettings)
  const before = knownRows.get(account)
  const isSame = before?.filter === filter && before.confirmations === confirmations
  const known = isSame
    ? before
    : { confirmations, filter, reading: readRows(account, confirmations, filter) }
  if (known.rows) return known.rows

  while (performance.now() < end) {
    // One that throws is over: it must not be asked again.
    knownRows.delete(account)
    const { done, value: rows } = known.reading.next()
    if (done) {
      knownRows.set(account, { confirmations, filter, rows })
      return rows
    }
    knownRows.set(account, known)
  }
  return undefined
}

function* readRows(account: Account, confirmations: number, filter: OperationFilter): Reading {
  const isPending = (operation: Operation) =>
    !isOperationConfirmed(operation, account, confirmations)
  const lists = [yield* listRows({ account, parentAccount: undefined, isPending, filter })]
  for (const tokenAccount of listTokenAccounts(account))
    lists.push(
      yield* listRows({ account: tokenAccount, parentAccount: account, isPending, filter }),
    )
  return mergeNewestFirst(lists)
}

function getRequiredConfirmations({ currency }: Account, settings: CurrenciesSettings): number {
  const { confirmationsNb } = getCurrencySettingsDefaults(currency)
  return settings[currency.ticker]?.confirmationsNb ?? confirmationsNb?.def ?? 0
}

type Source = {
  account: AccountLike
  parentAccount: Account | undefined
  isPending(operation: Operation): boolean
  filter: OperationFilter
}

function* listRows({ account, parentAccount, isPending, filter }: Source): Reading {
  const rows: HistoryOperationRow[] = []
  const add = (operation: Operation, isPending: boolean) => {
    if (!filter(operation, account)) return
    for (const part of expandOperation(operation)) {
      if (part !== operation && !filter(part, account)) continue
      rows.push(
        new HistoryOperationRow({
          operation: part,
          account,
          parentAccount,
          isPending,
          isUnread: false,
        }),
      )
    }
  }
  for (const operation of account.pendingOperations) {
    if (!indexByHash(account.operations).has(operation.hash)) add(operation, isPending(operation))
  }
  for (const [index, operation] of account.operations.entries()) {
    add(operation, isPending(operation))
    if (index % STRIDE === STRIDE - 1) yield
  }
  return rows.sort((a, b) => b.time - a.time)
}

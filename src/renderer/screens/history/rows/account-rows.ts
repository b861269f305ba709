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
type Known = { confirmations: number; filter: OperationFilter; rows: HistoryOperationRow[] }

const knownRows = new WeakMap<Account, Known>()

/**
 * The rows of an account and its token accounts, newest first. They stay the same list until the
 * account changes, so that the sync of one account costs nothing for the others.
 */
export function getAccountRows(
  account: Account,
  currenciesSettings: CurrenciesSettings,
  filter: OperationFilter,
): HistoryOperationRow[] {
  const confirmations = getRequiredConfirmations(account, currenciesSettings)
  const known = knownRows.get(account)
  if (known?.filter === filter && known.confirmations === confirmations) return known.rows

  const isPending = (operation: Operation) =>
    !isOperationConfirmed(operation, account, confirmations)
  const rows = mergeNewestFirst([
    listRows({ account, parentAccount: undefined, isPending, filter }),
    ...listTokenAccounts(account).map(tokenAccount =>
      listRows({ account: tokenAccount, parentAccount: account, isPending, filter }),
    ),
  ])
  knownRows.set(account, { confirmations, filter, rows })
  return rows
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

function listRows({ account, parentAccount, isPending, filter }: Source): HistoryOperationRow[] {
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
    if (!indexByHash(account.operations).has(operation.hash)) add(operation, true)
  }
  for (const operation of account.operations) add(operation, isPending(operation))
  return rows.sort((a, b) => b.time - a.time)
}

import { getFeesCurrency, getMainAccount } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { type CountervaluesState, calculateAmount } from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import type { AccountLike } from '#core/model/account.ts'
import { getSignedAmount, isInSum } from '#core/operations/operation-parts.ts'
import { getPaidFee } from '#renderer/screens/history/drawer/operation-facts.ts'
import type { HistoryOperationRow } from '#renderer/screens/history/rows/history-operation-row.ts'

type Details = {
  t(key: string): string
  getAccountName(account: AccountLike): string
  getTypeName(row: HistoryOperationRow): string
  rates: CountervaluesState
  counterValue: Currency
}

const columns: Record<string, (row: HistoryOperationRow, details: Details) => string | undefined> =
  {
    date: ({ date }) => date.toISOString(),
    // As the wallet's history has it: several accounts may hold the same token.
    account: ({ account, parentAccount }, { getAccountName }) =>
      asText(getAccountName(getMainAccount(account, parentAccount))),
    type: (row, { getTypeName }) => asText(getTypeName(row)),
    status: (row, { t }) => asText(t(`exportOperations.status.${getStatus(row)}`)),
    amount: row => asNumber(findAmount(row), row.currency),
    currency: ({ currency }) => asText(currency.ticker),
    fee: row => {
      const fee = findFee(row)
      return fee && asNumber(fee.amount, fee.currency)
    },
    feeCurrency: row => asText((findFee(row)?.currency ?? getFeesCurrency(row.account)).ticker),
    value: (row, { rates, counterValue: to }) => {
      const value = calculateAmount(rates, { from: row.currency, to }, findAmount(row), row.time)
      return value && asNumber(value.integerValue(), to)
    },
    valueCurrency: (_, { counterValue }) => asText(counterValue.ticker),
    address: ({ address }) => asText(address),
    transactionId: ({ operation }) => asText(operation.hash),
  }

/** For spreadsheets: amounts are plain numbers in whole coins, exact to the last digit. */
export function writeOperationsCsv(rows: readonly HistoryOperationRow[], details: Details): string {
  const names = Object.keys(columns).map(name =>
    asText(details.t(`exportOperations.columns.${name}`)),
  )
  const lines = rows.map(row =>
    Object.values(columns)
      .map(write => write(row, details) ?? '')
      .join(),
  )
  // By the mark at the start, spreadsheets know the encoding.
  return `\uFEFF${[names.join(), ...lines].join('\r\n')}\r\n`
}

/** Each payment of a batch has its own line: only the fee is left for that of the whole. */
function findAmount({ amount, operation: { internalOperations = [] } }: HistoryOperationRow) {
  const ownLines = internalOperations.filter(isInSum).map(getSignedAmount)
  return amount.minus(BigNumber.sum(0, ...ownLines))
}

/** Only what the amount includes. The fee for a token is an operation of its own, with its own line. */
function findFee({ operation, account, parentAccount, currency }: HistoryOperationRow) {
  const fee = getPaidFee(operation, account, getMainAccount(account, parentAccount))
  return fee?.currency.id === currency.id ? fee : undefined
}

function getStatus({ operation, isPending }: HistoryOperationRow): string {
  return operation.hasFailed ? 'failed' : isPending ? 'pending' : 'confirmed'
}

function asNumber(amount: BigNumber, { units }: Currency): string {
  return amount.shiftedBy(-units[0].magnitude).toFixed()
}

/** A name that starts like a formula would be run as one, and anybody can name a token. */
function asText(text: string): string {
  const safe = /^[=+\-@\t\r]/.test(text) ? `'${text}` : text
  return /[",\r\n]/.test(safe) ? `"${safe.replaceAll('"', '""')}"` : safe
}

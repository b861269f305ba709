import { getAccountUnit, subAccountById } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionModule } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import {
  formatTransactionStatus,
  fromTransactionCommonRaw,
  fromTransactionStatusRaw,
  toTransactionCommonRaw,
  toTransactionStatusRaw,
} from './transaction-record.ts'

type FamilyTransaction = TransactionCommon & { mode?: string; fees?: BigNumber | null }

/** What a family's transactions have beside the common fields. */
export type OwnFields<T extends FamilyTransaction> = {
  /** Stored as decimal texts. */
  amounts?: readonly (keyof T & string)[]
  /** Stored as they are. */
  others?: readonly (keyof T & string)[]
  /** Lines that the text for logs ends with. */
  describe?(transaction: T): string[]
}

/** The `loadTransaction` of a family whose own fields are amounts and plain values. */
export function createTransactionModule<T extends FamilyTransaction>(
  family: T['family'],
  { amounts = [], others = [], describe = () => [] }: OwnFields<T>,
): TransactionModule {
  return {
    toTransactionRaw: transaction => ({
      family,
      ...toTransactionCommonRaw(transaction),
      ...pickFields(transaction, others),
      ...pickFields(transaction, amounts, (amount: BigNumber) => amount.toFixed()),
    }),
    fromTransactionRaw: raw => ({
      family,
      ...fromTransactionCommonRaw(raw),
      ...pickFields(raw, others),
      ...pickFields(raw, amounts, (text: string) => new BigNumber(text)),
    }),
    toTransactionStatusRaw,
    fromTransactionStatusRaw,
    formatTransaction: (transaction, account) =>
      [...describeCommon(transaction, account), ...describe(transaction)].join('\n'),
    formatTransactionStatus,
  }
}

/** Null is a value, such as that of a fee that nobody knows yet. */
function pickFields<Value>(
  source: Record<string, Value>,
  names: readonly string[],
  convert: (value: Value) => unknown = value => value,
) {
  const present = names.filter(name => source[name] !== undefined)
  return Object.fromEntries(
    present.map(name => [name, source[name] === null ? null : convert(source[name] as Value)]),
  )
}

function describeCommon(transaction: FamilyTransaction, account: Account): string[] {
  const { mode = 'send', amount, useAllAmount, recipient, fees, subAccountId } = transaction
  const write = (holder: AccountLike, value: BigNumber) =>
    formatExactAmount(getAccountUnit(holder), value)
  const source = (subAccountId && subAccountById(account, subAccountId)) || account
  return [
    '',
    `${mode.toUpperCase()} ${useAllAmount ? 'MAX' : write(source, amount)}`,
    ...(recipient ? [`TO ${recipient}`] : []),
    `with fee=${fees ? write(account, fees) : '?'}`,
  ]
}

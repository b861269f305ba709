import { getAccountUnit } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import {
  fromTransactionCommonRaw,
  toTransactionCommonRaw,
} from '#core/bridge-builders/transaction-record.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'
import type { TransactionCommonRaw } from '#core/model/transaction.ts'
import type { ZcashTransaction } from './transaction.ts'

export {
  formatTransactionStatus,
  fromTransactionStatusRaw,
  toTransactionStatusRaw,
} from '#core/bridge-builders/transaction-record.ts'

type CopiedField =
  'family' | 'feesStrategy' | 'transferType' | 'sender' | 'recipientType' | 'selfTransfer'

export type ZcashTransactionRaw = TransactionCommonRaw &
  Pick<ZcashTransaction, CopiedField> & {
    zcashFee?: string
    changeAmount?: string
  }

/** Without the coins and notes: a later preparation chooses them anew. */
export function toTransactionRaw(transaction: ZcashTransaction): ZcashTransactionRaw {
  const { family, feesStrategy, transferType, sender, recipientType } = transaction
  const { selfTransfer, zcashFee, changeAmount } = transaction
  return {
    ...toTransactionCommonRaw(transaction),
    family,
    transferType,
    ...(feesStrategy && { feesStrategy }),
    ...(sender && { sender }),
    ...(recipientType && { recipientType }),
    ...(selfTransfer !== undefined && { selfTransfer }),
    ...(zcashFee && { zcashFee: zcashFee.toFixed() }),
    ...(changeAmount && { changeAmount: changeAmount.toFixed() }),
  }
}

export function fromTransactionRaw(raw: ZcashTransactionRaw): ZcashTransaction {
  const { family, feesStrategy, transferType, sender, recipientType } = raw
  const { selfTransfer, zcashFee, changeAmount } = raw
  return {
    ...fromTransactionCommonRaw(raw),
    family,
    transferType,
    ...(feesStrategy && { feesStrategy }),
    ...(sender && { sender }),
    ...(recipientType && { recipientType }),
    ...(selfTransfer !== undefined && { selfTransfer }),
    ...(zcashFee && { zcashFee: new BigNumber(zcashFee) }),
    ...(changeAmount && { changeAmount: new BigNumber(changeAmount) }),
  }
}

/** A text for logs. */
export function formatTransaction(transaction: ZcashTransaction, account: Account): string {
  const { amount, recipient, transferType, useAllAmount } = transaction
  const sent = useAllAmount ? 'MAX' : formatExactAmount(getAccountUnit(account), amount)
  return `\nSEND ${sent}\nTO ${recipient}\n(${transferType})`
}

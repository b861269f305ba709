import type { ExcludedUtxo } from '#coins/bitcoin/transaction.ts'
import type { BitcoinOutput } from '#coins/bitcoin/transaction-ends.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { getRecipientType } from './address/classify-address.ts'
import {
  deriveTransferType,
  type ZcashRecipientType,
  type ZcashSender,
  type ZcashTransferType,
} from './transfer-type.ts'

/** An unspent private payment to the account. */
export type ZcashShieldedNote = { txid: string; nullifier: string; amount: BigNumber }

export type ZcashTransaction = TransactionCommon & {
  family: 'zcash'
  /** For screens and embedded apps that tell the speed: everybody pays the same. */
  feesStrategy?: string | null
  /** Follows from sender and recipient. */
  transferType: ZcashTransferType
  sender?: ZcashSender
  recipientType?: ZcashRecipientType
  /** Between the account's own balances: the recipient is filled in. */
  selfTransfer?: boolean
  /** Set by the last preparation. */
  zcashFee?: BigNumber
  changeAmount?: BigNumber
  selectedNotes?: ZcashShieldedNote[]
  /** In place of the automatic choice. */
  selectedUtxos?: BitcoinOutput[]
  /** What the user keeps out of the transaction. The preparation selects the others. */
  excludedUtxos?: ExcludedUtxo[]
}

/** With the change that the last preparation has fixed. */
export type ZcashTransactionStatus = TransactionStatus & Pick<ZcashTransaction, 'changeAmount'>

export function createTransaction(): ZcashTransaction {
  return {
    family: 'zcash',
    amount: new BigNumber(0),
    recipient: '',
    transferType: 'transparent',
    useAllAmount: false,
    feesStrategy: 'medium',
  }
}

export function updateTransaction(
  transaction: ZcashTransaction,
  patch: Partial<ZcashTransaction>,
): ZcashTransaction {
  const { recipientType: _known, memo, ...merged } = { ...transaction, ...patch }
  const recipientType = getRecipientType(merged.recipient)
  const updated: ZcashTransaction = {
    ...merged,
    ...(recipientType && { recipientType }),
    // Only private payments carry one.
    ...(recipientType === 'private' && memo !== undefined && { memo }),
    transferType: deriveTransferType(merged.sender, recipientType),
  }
  return isSameRecord(transaction, updated) ? transaction : updated
}

const isSameRecord = (one: ZcashTransaction, other: ZcashTransaction) =>
  Object.keys(one).length === Object.keys(other).length &&
  updateTransactionIfChanged(one, other) === one

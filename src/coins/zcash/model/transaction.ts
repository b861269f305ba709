import type { ExcludedUtxo } from '#coins/bitcoin/model/transaction.ts'
import type { BitcoinOutput } from '#coins/bitcoin/model/transaction-ends.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { getRecipientType, type ZcashRecipientType } from '../address/classify-address.ts'

/** Where the money comes from and where it goes. */
export type ZcashTransferType =
  'transparent' | 'transparent-to-shielded' | 'shielded' | 'shielded-to-transparent'

export type ZcashSender = 'public' | 'private'

/** An unspent private payment to the account. */
export type ZcashShieldedNote = { txid: string; nullifier: string; amount: BigNumber }

export type ZcashTransaction = TransactionCommon & {
  family: 'zcash'
  feesStrategy: string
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

export type ZcashTransactionStatus = TransactionStatus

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

export function deriveTransferType(
  sender: ZcashSender | undefined,
  recipientType: ZcashRecipientType | undefined,
): ZcashTransferType {
  const isPrivate = recipientType === 'private'
  if (sender === 'private') return isPrivate ? 'shielded' : 'shielded-to-transparent'
  return isPrivate ? 'transparent-to-shielded' : 'transparent'
}

export function isTransparentSpend(transferType: ZcashTransferType | undefined): boolean {
  return transferType === 'transparent' || transferType === 'transparent-to-shielded'
}

export function isShieldedTransaction({ transferType }: Partial<ZcashTransaction>): boolean {
  return transferType !== undefined && transferType !== 'transparent'
}

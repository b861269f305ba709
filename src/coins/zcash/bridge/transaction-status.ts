import { utf8ToBytes } from '@noble/hashes/utils.js'
import type { BigNumber } from '#core/amounts/big-number.ts'
import {
  AmountRequired,
  InvalidAddress,
  NotEnoughBalance,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import { findShortage } from '#core/generic-bridge/needed-fees.ts'
import type { ZcashAccount } from '../account.ts'
import { classifyZcashAddress, isTransparentAddress } from '../address/classify-address.ts'
import {
  DUST_THRESHOLD,
  MEMO_LIMIT,
  ZcashAmountBelowDustThreshold,
  ZcashMemoTooLong,
  ZcashNotesNotYetSpendable,
  ZcashSaplingRecipientNotSupported,
  ZcashSendTooLarge,
  ZcashShieldedKeyMissing,
  ZcashSyncIncomplete,
} from '../errors.ts'
import {
  exceedsNoteLimit,
  getImmatureShieldedBalance,
  getSpendableShieldedBalance,
  MOST_NOTES,
  sumNotes,
} from '../fees/notes.ts'
import { getReservedNullifiers } from '../fees/reservations.ts'
import {
  computeTransparentSelection,
  exceedsUtxoLimit,
  getCandidateInputs,
} from '../fees/transparent-selection.ts'
import {
  getMarginalFee,
  getMinimumFee,
  shieldedTransferFee,
  transparentTransferFee,
} from '../fees/zip-317.ts'
import { getZcashNetwork } from '../network.ts'
import type { ZcashTransaction, ZcashTransactionStatus } from '../transaction.ts'
import { isTransparentSpend } from '../transfer-type.ts'

export async function getTransactionStatus(
  account: ZcashAccount,
  transaction: ZcashTransaction,
): Promise<ZcashTransactionStatus> {
  const { amount, changeAmount, selfTransfer, transferType } = transaction
  const isTransparent = isTransparentSpend(transferType)
  const hasPrivateSide = isTransparent || !!account.privateInfo
  const estimatedFees = hasPrivateSide
    ? (transaction.zcashFee ?? getMinimumFee(getMarginalFee(account)))
    : amount.times(0)
  const totalSpent = amount.plus(estimatedFees)
  const findAmountError = isTransparent ? findTransparentError : findShieldedError
  const errors = {
    transaction: findMemoError(transaction),
    ...(hasPrivateSide
      ? {
          recipient: findRecipientError(account, transaction.recipient),
          amount: findAmountError(account, transaction, totalSpent),
        }
      : { account: new ZcashSyncIncomplete() }),
  }
  const found = Object.entries(errors).filter((entry): entry is [string, Error] => !!entry[1])
  return {
    errors: Object.fromEntries(found),
    warnings: {},
    estimatedFees,
    amount,
    totalSpent,
    recipientIsReadOnly: selfTransfer === true,
    ...(changeAmount && { changeAmount }),
  }
}

function findMemoError({ memo = '' }: ZcashTransaction): Error | undefined {
  return utf8ToBytes(memo).length > MEMO_LIMIT ? new ZcashMemoTooLong() : undefined
}

function findRecipientError(
  { currency, privateInfo }: ZcashAccount,
  recipient: string,
): Error | undefined {
  if (!recipient) return new RecipientRequired()
  const found = classifyZcashAddress(recipient, getZcashNetwork(currency.id))
  const isSapling = 'error' in found && found.error === 'sapling-unsupported'
  if (isSapling) return new ZcashSaplingRecipientNotSupported()
  const isTransparent = 'type' in found && found.type === 'public'
  if ('error' in found || (isTransparent && !isTransparentAddress(recipient, currency.id)))
    return new InvalidAddress('', { currencyName: currency.name })
  return !isTransparent && !privateInfo?.ufvk ? new ZcashShieldedKeyMissing() : undefined
}

function findTransparentError(
  account: ZcashAccount,
  transaction: ZcashTransaction,
): Error | undefined {
  if (isAmountMissing(transaction)) return new AmountRequired('Amount must be positive')
  const { amount, transferType } = transaction
  const marginalFee = getMarginalFee(account)
  const coins = getCandidateInputs(account, transaction)
  if (computeTransparentSelection(coins, transaction, marginalFee))
    return findDustError(transaction)
  const transferFee = (inputs: number, outputs: number) =>
    transparentTransferFee(inputs, outputs, transferType, marginalFee)
  return exceedsUtxoLimit(account, transaction, amount.plus(transferFee(coins.length, 2)))
    ? new ZcashSendTooLarge()
    : explainTooMuch(account, transferFee(coins.length || 1, 1), DUST_THRESHOLD)
}

/** The other balance may have enough: then the account does not lack coins. */
const explainTooMuch = ({ currency, balance }: ZcashAccount, fee: BigNumber, least: number) =>
  findShortage(currency, { most: balance.minus(fee), least, fee })

function findShieldedError(
  account: ZcashAccount,
  transaction: ZcashTransaction,
  totalSpent: BigNumber,
): Error | undefined {
  const { selectedNotes = [], transferType } = transaction
  const reserved = getReservedNullifiers(account)
  const fullFee = shieldedTransferFee(MOST_NOTES, true, transferType, getMarginalFee(account))
  const needed = transaction.amount.plus(fullFee)
  if (selectedNotes.length === 0 && exceedsNoteLimit(account, needed, reserved))
    return new ZcashSendTooLarge()
  if (isAmountMissing(transaction)) return new AmountRequired('Amount must be positive')
  const spendable = getSpendableShieldedBalance(account, reserved)
  if (totalSpent.gt(spendable) || selectedNotes.length === 0) {
    const immature = getImmatureShieldedBalance(account)
    return immature.gt(0) && totalSpent.lte(spendable.plus(immature))
      ? new ZcashNotesNotYetSpendable()
      : explainTooMuch(account, getMinimumFee(getMarginalFee(account)), 1)
  }
  if (sumNotes(selectedNotes).lt(totalSpent))
    return new NotEnoughBalance('Selected notes do not cover amount + fee')
  return findDustError(transaction)
}

const isAmountMissing = ({ amount, useAllAmount }: ZcashTransaction) =>
  !amount.gt(0) && !useAllAmount

/** Shielded outputs may be as small as they like. */
function findDustError({ amount, transferType }: ZcashTransaction): Error | undefined {
  const isShown = transferType === 'transparent' || transferType === 'shielded-to-transparent'
  const isDust = isShown && amount.gt(0) && amount.lt(DUST_THRESHOLD)
  return isDust ? new ZcashAmountBelowDustThreshold() : undefined
}

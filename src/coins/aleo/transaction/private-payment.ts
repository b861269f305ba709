import { getAccountUnit } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { AmountRequired, NotEnoughBalance } from '#core/errors/coin-errors.ts'
import {
  findRecipientError,
  keepFound,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { AccountLike } from '#core/model/account.ts'
import { type AleoAccount, getUnspentRecords, type PrivateRecord, sumRecords } from '../account.ts'
import { isAleoAddress } from '../address.ts'
import { canSendAleo } from '../config.ts'
import {
  AleoAmountTooLargeForTransaction,
  AleoFeeRecordRequired,
  AleoPrivateBalanceUnknown,
  AleoServiceMissing,
} from '../errors.ts'
import { isSelfTransfer } from '../modes.ts'
import type { AleoTransaction, AleoTransactionStatus } from '../transaction.ts'
import { type ChosenRecords, chooseRecords, findHolder, listFreeRecords } from './choose-records.ts'
import { estimateFee } from './craft-transaction.ts'

export const estimatePrivateFee = (
  { currency }: AleoAccount,
  { mode = 'transfer_private' }: AleoTransaction,
) => new BigNumber(String(estimateFee(currency.id, mode)))

/** The verdict on a payment from the private balance, of which the chain knows nothing. */
export function checkPrivatePayment(
  account: AleoAccount,
  transaction: AleoTransaction,
): AleoTransactionStatus {
  const fee = estimatePrivateFee(account, transaction)
  const chosen = chooseRecords(account, transaction, fee)
  const taken = sumRecords(chosen.amount)
  const amount = transaction.useAllAmount ? taken : transaction.amount
  const holder = findHolder(account, transaction)
  const records = listFreeRecords(holder, transaction.excludedRecords)
  const isPartial = transaction.useAllAmount === true && records.length > chosen.amount.length
  /** What is the most that one payment can take, where the balance has more parts than that. */
  const createLimitError = (): Error => {
    const all = chooseRecords(account, { ...transaction, useAllAmount: true }, fee)
    const unit = getAccountUnit(holder)
    const most = writeAssetAmount({ unit }, BigInt(sumRecords(all.amount).toFixed()))
    return new AleoAmountTooLargeForTransaction(undefined, { most })
  }
  return {
    errors: keepFound({
      recipient: findProblemOfRecipient(account, transaction),
      amount: findProblemOfAmount(holder, records, { amount, fee }, chosen, createLimitError),
    }),
    // "Everything" would be less than the user sees.
    warnings: isPartial ? { amount: createLimitError() } : {},
    estimatedFees: fee,
    amount,
    change: BigNumber.max(0, taken.minus(amount)),
    totalSpent: holder === account ? amount.plus(fee) : amount,
  }
}

function findProblemOfRecipient(
  { currency, freshAddress: sender }: AleoAccount,
  { mode, recipient }: AleoTransaction,
): Error | undefined {
  if (!canSendAleo(currency.id)) return new AleoServiceMissing()
  if (isSelfTransfer({ mode })) return undefined
  const payment = { sender, recipient, amount: 1n, asset: { type: 'native', name: currency.name } }
  return findRecipientError(payment, isAleoAddress(recipient))
}

function findProblemOfAmount(
  holder: AccountLike,
  records: PrivateRecord[],
  { amount, fee }: { amount: BigNumber; fee: BigNumber },
  chosen: ChosenRecords,
  createLimitError: () => Error,
): Error | undefined {
  if (!getUnspentRecords(holder)) return new AleoPrivateBalanceUnknown()
  const total = sumRecords(records)
  const needed = holder.type === 'Account' ? amount.plus(fee) : amount
  if (needed.gt(total) || total.isZero()) return new NotEnoughBalance()
  if (amount.lte(0)) return new AmountRequired()
  if (chosen.amount.length === 0) return createLimitError()
  return fee.gt(0) && !chosen.fee ? new AleoFeeRecordRequired() : undefined
}

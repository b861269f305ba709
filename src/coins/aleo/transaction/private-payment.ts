import { BigNumber } from '#core/amounts/big-number.ts'
import { AmountRequired, NotEnoughBalance } from '#core/errors/coin-errors.ts'
import {
  findRecipientError,
  keepFound,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { type AleoAccount, getAleoResources, type PrivateRecord } from '../account.ts'
import { isAleoAddress } from '../address.ts'
import { canSendAleo } from '../config.ts'
import {
  AleoAmountTooLargeForTransaction,
  AleoFeeRecordRequired,
  AleoPrivateBalanceUnknown,
  AleoServiceMissing,
} from '../errors.ts'
import type { AleoTransaction } from '../transaction.ts'
import { type ChosenRecords, chooseRecords, listFreeRecords } from './choose-records.ts'
import { estimateFee } from './craft-transaction.ts'

export const estimatePrivateFee = (
  { currency }: AleoAccount,
  { mode = 'transfer_private' }: AleoTransaction,
) => new BigNumber(String(estimateFee(currency.id, mode)))

/** The verdict on a payment from the private balance, of which the chain knows nothing. */
export function checkPrivatePayment(
  account: AleoAccount,
  transaction: AleoTransaction,
): TransactionStatus {
  const fee = estimatePrivateFee(account, transaction)
  const chosen = chooseRecords(account, transaction, fee)
  const amount = transaction.useAllAmount
    ? new BigNumber(chosen.amount?.microcredits ?? 0)
    : transaction.amount
  const records = listFreeRecords(account)
  const isPartial = transaction.useAllAmount === true && records.length > 1
  return {
    errors: keepFound({
      recipient: findProblemOfRecipient(account, transaction),
      amount: findProblemOfAmount(account, amount, fee, chosen),
    }),
    // "Everything" would be less than the user sees.
    warnings: isPartial ? { amount: createLimitError(account, records) } : {},
    estimatedFees: fee,
    amount,
    totalSpent: amount.plus(fee),
  }
}

function findProblemOfRecipient(
  { currency, freshAddress: sender }: AleoAccount,
  { mode, recipient }: AleoTransaction,
): Error | undefined {
  if (!canSendAleo(currency.id)) return new AleoServiceMissing()
  if (mode !== 'transfer_private') return undefined
  const payment = { sender, recipient, amount: 1n, asset: { type: 'native', name: currency.name } }
  return findRecipientError(payment, isAleoAddress(recipient))
}

/** What is the most that one payment can take, where the balance has several parts. */
function createLimitError({ currency }: AleoAccount, [largest]: PrivateRecord[]): Error {
  const unit = currency.units[0]
  const most = writeAssetAmount({ unit }, BigInt(largest?.microcredits ?? 0))
  return new AleoAmountTooLargeForTransaction(undefined, { most })
}

function findProblemOfAmount(
  account: AleoAccount,
  amount: BigNumber,
  fee: BigNumber,
  chosen: ChosenRecords,
): Error | undefined {
  if (!getAleoResources(account)?.unspentPrivateRecords) return new AleoPrivateBalanceUnknown()
  const records = listFreeRecords(account)
  const total = BigNumber.sum(0, ...records.map(({ microcredits }) => microcredits))
  if (amount.plus(fee).gt(total) || total.isZero()) return new NotEnoughBalance()
  if (amount.lte(0)) return new AmountRequired()
  if (!chosen.amount) return createLimitError(account, records)
  return fee.gt(0) && !chosen.fee ? new AleoFeeRecordRequired() : undefined
}

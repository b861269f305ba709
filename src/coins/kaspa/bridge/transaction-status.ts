import { getMainAccount } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { AmountRequired, FeeNotLoaded, FeeRequired, FeeTooHigh } from '#core/errors/coin-errors.ts'
import { findShortage } from '#core/generic-bridge/needed-fees.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import type { KaspaAccount } from '../account.ts'
import { isLongRecipient } from '../address.ts'
import { findRecipientError } from '../coin-api.ts'
import {
  KaspaAmountBelowDust,
  KaspaAmountTooLarge,
  KaspaUtxoLimitExceeded,
  KaspaUtxoLimitWarning,
} from '../errors.ts'
import { fetchFeePresets } from '../node/fee-rates.ts'
import type { KaspaUtxo } from '../node/indexer.ts'
import {
  DUST_LIMIT,
  getFeeOfAll,
  getMaxSpendable,
  type KaspaSelection,
  MAX_INPUTS,
  selectKaspaUtxos,
} from '../transaction/select-utxos.ts'
import { getFeeRateOrLeast, type KaspaTransaction } from '../transaction.ts'
import { getSpendableUtxos } from './spendable-utxos.ts'

export async function prepareTransaction(
  _account: KaspaAccount,
  transaction: KaspaTransaction,
): Promise<KaspaTransaction> {
  const networkInfo = await fetchFeePresets()
  const waits = new Set(networkInfo.map(({ estimatedSeconds }) => estimatedSeconds))
  // When all are equally fast, there is nothing to choose.
  const isFast = waits.size === 1 && transaction.feesStrategy !== 'custom'
  return updateTransactionIfChanged(transaction, {
    networkInfo,
    ...(isFast && { feesStrategy: 'fast' }),
  })
}

export async function getTransactionStatus(
  account: KaspaAccount,
  transaction: KaspaTransaction,
): Promise<TransactionStatus> {
  const { recipient, useAllAmount, feesStrategy, customFeeRate } = transaction
  const errors: Record<string, Error> = {}
  const warnings: Record<string, Error> = {}
  let { amount } = transaction
  let estimatedFees = new BigNumber(0)

  const recipientError = findRecipientError(recipient, account.currency.name)
  if (recipientError) errors.recipient = recipientError
  if (!useAllAmount && !amount.gt(0)) errors.amount = new AmountRequired()
  if (!useAllAmount && amount.gt(0) && amount.lt(DUST_LIMIT)) {
    errors.dustLimit = new KaspaAmountBelowDust()
  }
  if (feesStrategy === 'custom' && !customFeeRate?.gt(0)) {
    errors.feePerByte = customFeeRate ? new FeeRequired() : new FeeNotLoaded()
  }

  if (recipient && (useAllAmount || amount.gte(DUST_LIMIT))) {
    const { utxos } = await getSpendableUtxos(account)
    const payment = [isLongRecipient(recipient), getFeeRateOrLeast(transaction)] as const
    const max = getMaxSpendable(utxos, ...payment)
    const hasTooMany = utxos.length > MAX_INPUTS
    if (useAllAmount) {
      amount = max
      if (max.lt(DUST_LIMIT)) errors.dustLimit = new KaspaAmountBelowDust()
      if (hasTooMany) warnings.amount = new KaspaUtxoLimitWarning()
    }
    if (amount.gt(max) || max.isZero()) {
      const isCovered = hasTooMany && account.balance.gt(amount)
      const fee = getFeeOfAll(utxos, ...payment)
      errors.amount = isCovered
        ? new KaspaUtxoLimitExceeded()
        : findShortage(account.currency, {
            most: account.balance.minus(fee),
            least: DUST_LIMIT,
            fee,
          })
    }
    if (Object.keys(errors).length === 0) {
      const selection = findSelection(utxos, amount, ...payment)
      if (!selection) errors.amount = new KaspaUtxoLimitExceeded()
      else if (!isExact(amount, selection)) errors.amount = new KaspaAmountTooLarge()
      estimatedFees = selection?.fee ?? estimatedFees
      if (estimatedFees.div(amount).gt(0.1)) warnings.feeTooHigh = new FeeTooHigh()
    }
  }
  return { errors, warnings, estimatedFees, amount, totalSpent: amount.plus(estimatedFees) }
}

/** Nothing when the payment would need more outputs than a transaction can spend. */
function findSelection(utxos: KaspaUtxo[], amount: BigNumber, isLong: boolean, feeRate: BigNumber) {
  try {
    return selectKaspaUtxos(utxos, isLong, amount, feeRate)
  } catch (error) {
    // With fewer of them, the selection has no reason to fail.
    if (utxos.length > MAX_INPUTS) return undefined
    throw error
  }
}

/** Whether the device can be told all of it. */
function isExact(amount: BigNumber, { changeAmount, utxos }: KaspaSelection): boolean {
  const amounts = [amount, changeAmount, ...utxos.map(({ utxoEntry }) => utxoEntry.amount)]
  return amounts.every(one => one.lte(Number.MAX_SAFE_INTEGER))
}

export async function estimateMaxSpendable({
  account,
  parentAccount,
  transaction,
}: Parameters<AccountBridge<KaspaTransaction>['estimateMaxSpendable']>[0]): Promise<BigNumber> {
  const { utxos } = await getSpendableUtxos(getMainAccount(account, parentAccount))
  const { recipient = '' } = transaction ?? {}
  return getMaxSpendable(utxos, isLongRecipient(recipient), getFeeRateOrLeast(transaction ?? {}))
}

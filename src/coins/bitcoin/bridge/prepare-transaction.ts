import type { BigNumber } from '#core/amounts/big-number.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { type BitcoinAccount, getBitcoinWalletAccount } from '../account.ts'
import { planAvailablePayment } from '../build/picking/plan-available-payment.ts'
import { getExplorer } from '../node/currency-explorer.ts'
import { getNetworkInfo } from '../node/network-info.ts'
import type { BitcoinNetworkInfo, BitcoinTransaction, ExcludedUtxo } from '../transaction.ts'
import { findFieldErrors } from './field-errors.ts'
import { makePaymentRequest } from './payment-request.ts'
import { signalsReplacement } from './replacement.ts'

/** Adds the network's fees, and excludes the outputs that turn out not to be spendable. */
export async function prepareTransaction(
  account: BitcoinAccount,
  transaction: BitcoinTransaction,
): Promise<BitcoinTransaction> {
  const currencyId = account.currency.id
  const networkInfo = transaction.networkInfo ?? (await getNetworkInfo(currencyId))
  const feePerByte = chooseFeePerByte(transaction, networkInfo)
  const rbf = signalsReplacement(currencyId)
  const priced = updateTransactionIfChanged(transaction, { networkInfo, feePerByte, rbf })
  const unavailable = await findUnavailableUtxos(account, priced)
  if (unavailable.length === 0) return priced
  const { strategy, excludeUTXOs } = priced.utxoStrategy
  return {
    ...priced,
    utxoStrategy: { strategy, excludeUTXOs: [...excludeUTXOs, ...unavailable] },
  }
}

/** That of the chosen speed. A rate that the user typed, or that came with the request, stays. */
function chooseFeePerByte(
  { feesStrategy, feePerByte }: BitcoinTransaction,
  { feeItems }: BitcoinNetworkInfo,
): BigNumber | null {
  const level = feeItems.items.find(({ speed }) => speed === feesStrategy)
  return level?.feePerByte ?? feePerByte
}

/** Those that the payment would spend. Without a whole payment there is nothing to find out yet. */
async function findUnavailableUtxos(
  account: BitcoinAccount,
  transaction: BitcoinTransaction,
): Promise<ExcludedUtxo[]> {
  const { amount, replaceTxId, useAllAmount } = transaction
  const isPayment = (useAllAmount || amount.gt(0)) && !replaceTxId
  if (!isPayment || Object.keys(findFieldErrors(account, transaction)).length > 0) return []
  const { unavailable } = await planAvailablePayment(
    getBitcoinWalletAccount(account).xpub,
    getExplorer(account.currency.id),
    makePaymentRequest(account, transaction),
  )
  return unavailable.map(({ hash, outputIndex }) => ({ hash, outputIndex }))
}

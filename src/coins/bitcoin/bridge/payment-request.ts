import { FeeNotLoaded } from '#core/errors/coin-errors.ts'
import type { PaymentRequest } from '../build/built-transaction.ts'
import { getPickingStrategy } from '../build/picking/picking-strategies.ts'
import type { BitcoinAccount } from '../model/account.ts'
import type { BitcoinOperationExtra } from '../model/operation-extra.ts'
import type { BitcoinTransaction, ExcludedUtxo } from '../model/transaction.ts'

export function makePaymentRequest(
  account: BitcoinAccount,
  transaction: BitcoinTransaction,
): PaymentRequest {
  const { recipient, amount, useAllAmount, opReturnData, feePerByte, utxoStrategy } = transaction
  if (!feePerByte) throw new FeeNotLoaded()
  return {
    ...{ destAddress: recipient, amount, useAllAmount, opReturnData, feePerByte },
    utxoPickingStrategy: getPickingStrategy(utxoStrategy.strategy),
    excludedUTXOs: listExcludedUtxos(account, transaction),
  }
}

/**
 * Also what the account has spent since its last sync: another payment from the same outputs would
 * take the place of the first.
 */
export function listExcludedUtxos(
  { pendingOperations }: BitcoinAccount,
  transaction?: Partial<BitcoinTransaction> | null,
): ExcludedUtxo[] {
  const spent = pendingOperations.flatMap(
    ({ extra }) => (extra as BitcoinOperationExtra | undefined)?.inputRefs ?? [],
  )
  return [...(transaction?.utxoStrategy?.excludeUTXOs ?? []), ...spent]
}

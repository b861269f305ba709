import { FeeNotLoaded } from '#core/errors/coin-errors.ts'
import type { PaymentRequest } from '../build/built-transaction.ts'
import { getPickingStrategy } from '../build/picking/picking-strategies.ts'
import type { BitcoinAccount } from '../model/account.ts'
import { listTakenUtxos } from '../model/taken-utxos.ts'
import type { BitcoinTransaction, ExcludedUtxo } from '../model/transaction.ts'

export function makePaymentRequest(
  account: BitcoinAccount,
  transaction: BitcoinTransaction,
): PaymentRequest {
  const { recipient, amount, useAllAmount, opReturnData, feePerByte, utxoStrategy } = transaction
  if (!feePerByte) throw new FeeNotLoaded()
  return {
    destAddress: recipient,
    amount,
    useAllAmount,
    opReturnData,
    feePerByte,
    utxoPickingStrategy: getPickingStrategy(utxoStrategy.strategy),
    excludedUTXOs: listExcludedUtxos(account, transaction),
  }
}

export function listExcludedUtxos(
  account: BitcoinAccount,
  transaction?: Partial<BitcoinTransaction> | null,
): ExcludedUtxo[] {
  return [...(transaction?.utxoStrategy?.excludeUTXOs ?? []), ...listTakenUtxos(account)]
}

import { FeeNotLoaded } from '#core/errors/coin-errors.ts'
import type { BitcoinAccount } from '../account.ts'
import type { PaymentRequest } from '../build/built-transaction.ts'
import { getPickingStrategy } from '../build/picking/picking-strategies.ts'
import type { BitcoinTransaction, ExcludedUtxo } from '../transaction.ts'
import { listTakenUtxos } from './taken-utxos.ts'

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

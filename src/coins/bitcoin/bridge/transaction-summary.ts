import type { BigNumber } from '#core/amounts/big-number.ts'
import type { BuiltTransaction } from '../build/built-transaction.ts'
import type { BitcoinInput, BitcoinOutput } from '../transaction-ends.ts'

/** A built transaction as people see it. */
export type TransactionSummary = {
  fees: BigNumber
  txInputs: BitcoinInput[]
  txOutputs: BitcoinOutput[]
}

export function summarizeBuiltTx(
  { fee, inputs, outputs }: BuiltTransaction,
  rbf: boolean,
): TransactionSummary {
  return {
    fees: fee,
    txInputs: inputs.map(({ address, value, output_hash, output_index }) => ({
      address,
      value,
      previousTxHash: output_hash,
      previousOutputIndex: output_index,
    })),
    txOutputs: outputs.map(({ address, isChange, value }, outputIndex) => ({
      hash: '',
      outputIndex,
      address: address ?? undefined,
      isChange,
      value,
      rbf,
    })),
  }
}

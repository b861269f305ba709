import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { Transaction } from '@scure/btc-signer'
import type { BuiltTransaction } from '../build/built-transaction.ts'
import { keyAt } from './test-wallet.ts'

/** Signs for the test wallet, in place of a device. */
export function signBuiltTransaction(built: BuiltTransaction): string {
  const transaction = new Transaction({ allowUnknownOutputs: true })
  for (const { txHex, output_hash, output_index, sequence } of built.inputs) {
    const nonWitnessUtxo = hexToBytes(txHex)
    transaction.addInput({ txid: output_hash, index: output_index, sequence, nonWitnessUtxo })
  }
  for (const { script, value } of built.outputs)
    transaction.addOutput({ script, amount: BigInt(value.toFixed()) })
  for (const [input, [branch, index]] of built.associatedDerivations.entries())
    transaction.signIdx(keyAt(branch, index).privateKey ?? new Uint8Array(), input)
  transaction.finalize()
  return bytesToHex(transaction.extract())
}

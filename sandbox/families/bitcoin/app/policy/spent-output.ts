import { equalBytes } from '@noble/curves/utils.js'
import { Transaction, type TxOutput } from 'bitcoinjs-lib'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import type { PsbtVersion2 } from '#coins/bitcoin/psbt/psbt-version2.ts'
import { requireData } from '../bitcoin-app.ts'

/** What an input spends, and whether the device has seen where it comes from. */
export type SpentOutput = TxOutput & { isProven: boolean }

export function readSpentOutput(psbt: PsbtVersion2, index: number): SpentOutput {
  const claimed = readWitnessUtxo(psbt, index)
  const source = psbt.getInputNonWitnessUtxo(index)
  if (!source) {
    requireData(claimed)
    return { ...claimed, isProven: false }
  }
  const transaction = parseTransaction(source)
  requireData(equalBytes(transaction.getHash(), psbt.getInputPreviousTxid(index)))
  const output = transaction.outs[psbt.getInputOutputIndex(index)]
  requireData(output)
  const isSame = claimed?.value === output.value && equalBytes(claimed.script, output.script)
  requireData(!claimed || isSame)
  return { ...output, isProven: true }
}

function readWitnessUtxo(psbt: PsbtVersion2, index: number): TxOutput | undefined {
  const utxo = psbt.getInputWitnessUtxo(index)
  if (!utxo) return undefined
  return { value: BigInt(new ByteReader(utxo.amount).readUInt64()), script: utxo.scriptPubKey }
}

function parseTransaction(bytes: Uint8Array): Transaction {
  try {
    return Transaction.fromBuffer(bytes)
  } catch {
    requireData(false)
  }
}

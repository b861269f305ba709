import { isErrorNamed } from '#core/errors/typed-error.ts'
import { readTransaction } from '../../bytes/split-transaction.ts'
import type { PsbtVersion2, WitnessUtxo } from '../../psbt/psbt-version2.ts'

/** What an input spends, as far as the PSBT tells. */
export function readSpentOutput(psbt: PsbtVersion2, index: number): WitnessUtxo | undefined {
  const source = psbt.getInputNonWitnessUtxo(index)
  return psbt.getInputWitnessUtxo(index) ?? (source && readOutput(source, psbt, index))
}

function readOutput(
  source: Uint8Array,
  psbt: PsbtVersion2,
  index: number,
): WitnessUtxo | undefined {
  try {
    const { outputs = [] } = readTransaction(source, { isSegwitSupported: true })
    const output = outputs[psbt.getInputOutputIndex(index)]
    return output && { amount: output.amount, scriptPubKey: output.script }
  } catch (error) {
    // Nobody else's transaction has to be one that this wallet can read.
    if (isErrorNamed(error, 'InvalidTransactionBytes')) return undefined
    throw error
  }
}

import { bytesToHex } from '@noble/hashes/utils.js'
import { type CurrencyCodec, findOutputAddress } from '../address/currency-codec.ts'
import { readSpentOutput } from '../device-app/psbt-signing/spent-output.ts'
import { sumOf } from '../node/transaction-totals.ts'
import type { PsbtVersion2 } from '../psbt/psbt-version2.ts'
import type { SignedTransaction } from './pending-operation.ts'

/** What a PSBT does. Without fees when it does not tell what all of its inputs are worth. */
export function readPsbtTransaction(
  psbt: PsbtVersion2,
  codec: CurrencyCodec,
): Omit<SignedTransaction, 'fees'> & { fees?: string } {
  const describe = (script: Uint8Array, amount: Uint8Array) => ({
    address: findOutputAddress(script, codec),
    value: String(BigInt(`0x${bytesToHex(amount.toReversed())}`)),
  })
  const inputs = psbt.maps.inputs.map((_, index) => {
    const spent = readSpentOutput(psbt, index)
    return {
      output_hash: bytesToHex(psbt.getInputPreviousTxid(index).toReversed()),
      output_index: psbt.getInputOutputIndex(index),
      ...(spent && describe(spent.scriptPubKey, spent.amount)),
    }
  })
  const outputs = psbt.maps.outputs.map((_, output_index) => ({
    output_index,
    ...describe(psbt.getOutputScript(output_index), psbt.getOutputAmount(output_index)),
  }))
  const isKnown = inputs.every(({ value }) => value !== undefined)
  const fees = sumOf(inputs) - sumOf(outputs)
  return { inputs, outputs, ...(isKnown && fees >= 0n && { fees: String(fees) }) }
}

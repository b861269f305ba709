import { ByteWriter } from '../../bytes/byte-writer.ts'
import type { PsbtVersion2 } from '../../psbt/psbt-version2.ts'

const NO_WITNESS = Uint8Array.of(0)

/** The bytes that go to the network, of a PSBT whose inputs are final. */
export function extractTransaction(psbt: PsbtVersion2): Uint8Array {
  const { inputs, outputs } = psbt.maps
  const witnesses = inputs.map((_, index) => psbt.getInputFinalScriptwitness(index))
  const hasWitness = witnesses.some(witness => witness !== undefined)

  const writer = new ByteWriter().writeInt32(psbt.getGlobalTxVersion())
  if (hasWitness) writer.writeUInt8(0).writeUInt8(1)
  writer.writeVarInt(inputs.length)
  for (const index of inputs.keys()) {
    writer
      .writeSlice(psbt.getInputPreviousTxid(index))
      .writeUInt32(psbt.getInputOutputIndex(index))
      .writeVarSlice(psbt.getInputFinalScriptsig(index) ?? new Uint8Array())
      .writeUInt32(psbt.getInputSequence(index))
  }
  writer.writeVarInt(outputs.length)
  for (const index of outputs.keys()) {
    writer.writeSlice(psbt.getOutputAmount(index)).writeVarSlice(psbt.getOutputScript(index))
  }
  if (hasWitness) for (const witness of witnesses) writer.writeSlice(witness ?? NO_WITNESS)
  return writer.writeUInt32(psbt.getGlobalFallbackLocktime() ?? 0).buffer()
}

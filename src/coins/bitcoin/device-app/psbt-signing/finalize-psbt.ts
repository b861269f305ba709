import { ByteWriter } from '../../bytes/byte-writer.ts'
import { PsbtInputKey } from '../../psbt/psbt-key-types.ts'
import type { PsbtVersion2 } from '../../psbt/psbt-version2.ts'

/** Puts the signature of each input where it stands in the transaction. */
export function finalizePsbt(psbt: PsbtVersion2): void {
  for (const index of psbt.maps.inputs.keys()) {
    if (!isInputFinal(psbt, index)) finalizeInput(psbt, index)
  }
}

/** An input of somebody else may come with all that it needs. */
export function isInputFinal(psbt: PsbtVersion2, index: number): boolean {
  const script = psbt.getInputFinalScriptsig(index)
  return (script ?? psbt.getInputFinalScriptwitness(index)) !== undefined
}

function finalizeInput(psbt: PsbtVersion2, index: number): void {
  const keys = psbt.getInputKeyDatas(index, PsbtInputKey.PARTIAL_SIG)
  const taprootSignature = psbt.getInputTapKeySig(index)
  const [key] = keys
  if (!key && !taprootSignature) throw new Error(`No signature for input ${index} present`)
  if (key && taprootSignature) throw new Error('Both taproot and non-taproot signatures present.')
  if (keys.length > 1) throw new Error(`Expected exactly one signature, got ${keys.length}`)

  const hasWitnessUtxo = psbt.getInputWitnessUtxo(index) !== undefined
  if (key) finalizeWithKey(psbt, index, key, hasWitnessUtxo)
  if (taprootSignature) finalizeTaproot(psbt, index, taprootSignature)
  psbt.deleteInputEntries(index, signingFields)
  if (hasWitnessUtxo) psbt.deleteInputEntries(index, [PsbtInputKey.NON_WITNESS_UTXO])
}

const signingFields = [
  PsbtInputKey.BIP32_DERIVATION,
  PsbtInputKey.PARTIAL_SIG,
  PsbtInputKey.TAP_BIP32_DERIVATION,
  PsbtInputKey.TAP_KEY_SIG,
]

function finalizeWithKey(
  psbt: PsbtVersion2,
  index: number,
  key: Uint8Array,
  hasWitnessUtxo: boolean,
): void {
  const signature = psbt.getInputPartialSig(index, key)
  if (!signature) throw new Error(`Expected partial signature for input ${index}`)
  const unlocking = new ByteWriter().writeVarSlice(signature).writeVarSlice(key).buffer()
  if (!hasWitnessUtxo) {
    psbt.setInputFinalScriptsig(index, unlocking)
    return
  }
  psbt.setInputFinalScriptwitness(index, Uint8Array.of(2, ...unlocking))
  const redeemScript = psbt.getInputRedeemScript(index)
  if (!redeemScript) return
  if (redeemScript.length === 0)
    throw new Error(`Expected non-empty redeemscript. Can't finalize intput ${index}`)
  psbt.setInputFinalScriptsig(index, new ByteWriter().writeVarSlice(redeemScript).buffer())
}

function finalizeTaproot(psbt: PsbtVersion2, index: number, signature: Uint8Array): void {
  if (signature.length !== 64 && signature.length !== 65)
    throw new Error('Unexpected length of schnorr signature.')
  const witness = new ByteWriter().writeVarInt(1).writeVarSlice(signature).buffer()
  psbt.setInputFinalScriptwitness(index, witness)
}

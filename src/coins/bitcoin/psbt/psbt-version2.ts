import { ByteReader } from '../bytes/byte-reader.ts'
import { ByteWriter } from '../bytes/byte-writer.ts'
import { DEFAULT_SEQUENCE } from '../bytes/transaction-record.ts'
import { convertPsbtV0 } from './psbt-from-v0.ts'
import { PsbtGlobalKey, PsbtInputKey, PsbtOutputKey } from './psbt-key-types.ts'
import {
  getPsbtField,
  getPsbtKeyType,
  listPsbtKeyDatas,
  type PsbtMap,
  type PsbtMaps,
  readGlobalMap,
  readPsbtMaps,
  requirePsbtField,
  toPsbtKey,
  writePsbtMaps,
} from './psbt-maps.ts'
import { checkPsbtMaps } from './psbt-rules.ts'

// A partially signed transaction is a list of maps: one for the whole, one for each input and output.
// 1. `psbt-maps.ts` reads and writes the maps, whose keys `psbt-key-types.ts` names.
// 2. `psbt-rules.ts` refuses what cannot be valid, as soon as they are read.
// 3. `psbt-from-v0.ts` brings the older version into the form of this file, the only one that others see.
// 4. `device-app/psbt-signing/sign-psbt-buffer.ts` finds the account's keys, lets the device sign, and may
//    finish the transaction.
// 5. `psbt-to-v0.ts` gives the older version back to whoever came with it.
// https://github.com/bitcoin/bips: bip-0174 (version 0), bip-0370 (version 2), bip-0371 (Taproot)

/** What a segwit input spends. */
export type WitnessUtxo = {
  /** 8 bytes, little-endian, as all amounts here. */
  amount: Uint8Array
  scriptPubKey: Uint8Array
}

/**
 * A partially signed transaction (BIP 370, with the Taproot fields of BIP 371). What each such
 * transaction must have throws when it is missing; the rest is undefined then.
 */
export class PsbtVersion2 {
  readonly maps: PsbtMaps

  constructor(maps: PsbtMaps = { global: new Map(), inputs: [], outputs: [] }) {
    this.maps = maps
  }

  static deserialize(bytes: Uint8Array): PsbtVersion2 {
    const maps = readPsbtMaps(bytes, global => {
      const psbt = new PsbtVersion2({ global, inputs: [], outputs: [] })
      return { inputs: psbt.getGlobalInputCount(), outputs: psbt.getGlobalOutputCount() }
    })
    checkPsbtMaps(maps, 2)
    return new PsbtVersion2(maps)
  }

  /** Transactions of version 1 have no relative time locks (BIP 68) and must be allowed. */
  static fromV0(bytes: Uint8Array, allowTxnVersion1 = false): PsbtVersion2 {
    return new PsbtVersion2(convertPsbtV0(bytes, allowTxnVersion1))
  }

  /** Of either version. */
  static read(bytes: Uint8Array): PsbtVersion2 {
    const isVersion2 = PsbtVersion2.getPsbtVersionNumber(bytes) === 2
    return isVersion2 ? PsbtVersion2.deserialize(bytes) : PsbtVersion2.fromV0(bytes, true)
  }

  static getPsbtVersionNumber(bytes: Uint8Array): number {
    const version = getPsbtField(readGlobalMap(new ByteReader(bytes)), PsbtGlobalKey.VERSION)
    return version ? new ByteReader(version).readUInt32() : 0
  }

  serialize(): Uint8Array {
    return writePsbtMaps(this.maps)
  }

  setGlobalTxVersion(version: number): void {
    this.setGlobal(PsbtGlobalKey.TX_VERSION, new ByteWriter().writeInt32(version).buffer())
  }

  getGlobalTxVersion(): number {
    return new ByteReader(this.requireGlobal(PsbtGlobalKey.TX_VERSION)).readInt32()
  }

  setGlobalFallbackLocktime(locktime: number): void {
    this.setGlobal(PsbtGlobalKey.FALLBACK_LOCKTIME, encodeUInt32(locktime))
  }

  getGlobalFallbackLocktime(): number | undefined {
    const locktime = getPsbtField(this.maps.global, PsbtGlobalKey.FALLBACK_LOCKTIME)
    return locktime && new ByteReader(locktime).readUInt32()
  }

  setGlobalInputCount(count: number): void {
    this.setGlobal(PsbtGlobalKey.INPUT_COUNT, new ByteWriter().writeVarInt(count).buffer())
  }

  getGlobalInputCount(): number {
    return new ByteReader(this.requireGlobal(PsbtGlobalKey.INPUT_COUNT)).readVarInt()
  }

  setGlobalOutputCount(count: number): void {
    this.setGlobal(PsbtGlobalKey.OUTPUT_COUNT, new ByteWriter().writeVarInt(count).buffer())
  }

  getGlobalOutputCount(): number {
    return new ByteReader(this.requireGlobal(PsbtGlobalKey.OUTPUT_COUNT)).readVarInt()
  }

  setGlobalPsbtVersion(version: number): void {
    this.setGlobal(PsbtGlobalKey.VERSION, encodeUInt32(version))
  }

  /** The hash of the transaction that is spent from, in the byte order that it is hashed in. */
  setInputPreviousTxId(index: number, txid: Uint8Array): void {
    this.setInput(index, PsbtInputKey.PREVIOUS_TXID, txid)
  }

  getInputPreviousTxid(index: number): Uint8Array {
    return requirePsbtField(this.maps.inputs[index], PsbtInputKey.PREVIOUS_TXID)
  }

  setInputOutputIndex(index: number, outputIndex: number): void {
    this.setInput(index, PsbtInputKey.OUTPUT_INDEX, encodeUInt32(outputIndex))
  }

  getInputOutputIndex(index: number): number {
    const outputIndex = requirePsbtField(this.maps.inputs[index], PsbtInputKey.OUTPUT_INDEX)
    return new ByteReader(outputIndex).readUInt32()
  }

  setInputSequence(index: number, sequence: number): void {
    this.setInput(index, PsbtInputKey.SEQUENCE, encodeUInt32(sequence))
  }

  getInputSequence(index: number): number {
    const sequence = this.getInput(index, PsbtInputKey.SEQUENCE)
    return sequence ? new ByteReader(sequence).readUInt32() : DEFAULT_SEQUENCE
  }

  setInputSighashType(index: number, sighashType: number): void {
    this.setInput(index, PsbtInputKey.SIGHASH_TYPE, encodeUInt32(sighashType))
  }

  getInputSighashType(index: number): number | undefined {
    const type = this.getInput(index, PsbtInputKey.SIGHASH_TYPE)
    return type && new ByteReader(type).readUInt32()
  }

  /** The whole transaction that is spent from. */
  setInputNonWitnessUtxo(index: number, transaction: Uint8Array): void {
    this.setInput(index, PsbtInputKey.NON_WITNESS_UTXO, transaction)
  }

  getInputNonWitnessUtxo(index: number): Uint8Array | undefined {
    return this.getInput(index, PsbtInputKey.NON_WITNESS_UTXO)
  }

  setInputWitnessUtxo(index: number, { amount, scriptPubKey }: WitnessUtxo): void {
    const utxo = new ByteWriter().writeSlice(amount).writeVarSlice(scriptPubKey).buffer()
    this.setInput(index, PsbtInputKey.WITNESS_UTXO, utxo)
  }

  getInputWitnessUtxo(index: number): WitnessUtxo | undefined {
    const utxo = this.getInput(index, PsbtInputKey.WITNESS_UTXO)
    if (!utxo) return undefined
    const reader = new ByteReader(utxo)
    return { amount: reader.readSlice(8), scriptPubKey: reader.readVarSlice() }
  }

  setInputRedeemScript(index: number, script: Uint8Array): void {
    this.setInput(index, PsbtInputKey.REDEEM_SCRIPT, script)
  }

  getInputRedeemScript(index: number): Uint8Array | undefined {
    return this.getInput(index, PsbtInputKey.REDEEM_SCRIPT)
  }

  setInputPartialSig(index: number, pubkey: Uint8Array, signature: Uint8Array): void {
    this.setInput(index, PsbtInputKey.PARTIAL_SIG, signature, pubkey)
  }

  getInputPartialSig(index: number, pubkey: Uint8Array): Uint8Array | undefined {
    return this.getInput(index, PsbtInputKey.PARTIAL_SIG, pubkey)
  }

  setInputTapKeySig(index: number, signature: Uint8Array): void {
    this.setInput(index, PsbtInputKey.TAP_KEY_SIG, signature)
  }

  getInputTapKeySig(index: number): Uint8Array | undefined {
    return this.getInput(index, PsbtInputKey.TAP_KEY_SIG)
  }

  setInputFinalScriptsig(index: number, script: Uint8Array): void {
    this.setInput(index, PsbtInputKey.FINAL_SCRIPTSIG, script)
  }

  getInputFinalScriptsig(index: number): Uint8Array | undefined {
    return this.getInput(index, PsbtInputKey.FINAL_SCRIPTSIG)
  }

  setInputFinalScriptwitness(index: number, witness: Uint8Array): void {
    this.setInput(index, PsbtInputKey.FINAL_SCRIPTWITNESS, witness)
  }

  getInputFinalScriptwitness(index: number): Uint8Array | undefined {
    return this.getInput(index, PsbtInputKey.FINAL_SCRIPTWITNESS)
  }

  /** What follows the type in the keys of all entries of that type. */
  getInputKeyDatas(index: number, keyType: number): Uint8Array[] {
    return listPsbtKeyDatas(this.maps.inputs[index], keyType)
  }

  deleteInputEntries(index: number, keyTypes: number[]): void {
    const map = this.maps.inputs[index]
    for (const key of map?.keys() ?? []) {
      if (keyTypes.includes(getPsbtKeyType(key))) map?.delete(key)
    }
  }

  setOutputAmount(index: number, amount: Uint8Array): void {
    this.setOutput(index, PsbtOutputKey.AMOUNT, amount)
  }

  getOutputAmount(index: number): Uint8Array {
    return requirePsbtField(this.maps.outputs[index], PsbtOutputKey.AMOUNT)
  }

  setOutputScript(index: number, script: Uint8Array): void {
    this.setOutput(index, PsbtOutputKey.SCRIPT, script)
  }

  getOutputScript(index: number): Uint8Array {
    return requirePsbtField(this.maps.outputs[index], PsbtOutputKey.SCRIPT)
  }

  setOutputRedeemScript(index: number, script: Uint8Array): void {
    this.setOutput(index, PsbtOutputKey.REDEEM_SCRIPT, script)
  }

  private setGlobal(keyType: number, value: Uint8Array): void {
    this.maps.global.set(toPsbtKey(keyType), value)
  }

  private requireGlobal(keyType: number): Uint8Array {
    return requirePsbtField(this.maps.global, keyType)
  }

  private setInput(index: number, keyType: number, value: Uint8Array, keyData?: Uint8Array): void {
    mapAt(this.maps.inputs, index).set(toPsbtKey(keyType, keyData), value)
  }

  private getInput(index: number, keyType: number, keyData?: Uint8Array): Uint8Array | undefined {
    return getPsbtField(this.maps.inputs[index], keyType, keyData)
  }

  private setOutput(index: number, keyType: number, value: Uint8Array, keyData?: Uint8Array): void {
    mapAt(this.maps.outputs, index).set(toPsbtKey(keyType, keyData), value)
  }
}

/** The map of an input or output, which begins with its first field. */
function mapAt(maps: PsbtMap[], index: number): PsbtMap {
  while (maps.length <= index) maps.push(new Map())
  return maps[index] as PsbtMap
}

function encodeUInt32(value: number): Uint8Array {
  return new ByteWriter().writeUInt32(value).buffer()
}

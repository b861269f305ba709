import { ByteReader } from '../bytes/byte-reader.ts'
import { readTransaction } from '../bytes/split-transaction.ts'
import type { TransactionRecord } from '../bytes/transaction-record.ts'
import { encodeVarint } from '../bytes/varint.ts'
import { InvalidTransactionBytes } from '../errors.ts'
import { PsbtGlobalKey, PsbtInputKey, PsbtOutputKey } from './psbt-key-types.ts'
import { type PsbtMap, type PsbtMaps, readPsbtMaps, toPsbtKey } from './psbt-maps.ts'
import { checkPsbtMaps } from './psbt-rules.ts'

const UNSIGNED_TX = toPsbtKey(PsbtGlobalKey.UNSIGNED_TX)

/**
 * Version 0 (BIP 174) keeps the transaction whole in the global map; version 2 spreads its fields
 * over the maps. All other entries are the same in both.
 */
export function convertPsbtV0(bytes: Uint8Array, allowTxnVersion1: boolean): PsbtMaps {
  const v0 = readPsbtMaps(bytes, global => {
    const { inputs, outputs = [] } = readUnsignedTransaction(global)
    return { inputs: inputs.length, outputs: outputs.length }
  })
  checkPsbtMaps(v0, 0)
  const transaction = readUnsignedTransaction(v0.global)
  if (new ByteReader(transaction.version).readInt32() === 1 && !allowTxnVersion1)
    throw new InvalidTransactionBytes(
      'Transaction version 1 detected. PSBTv2 recommends version 2 for BIP68 sequence support. ' +
        'Pass allowTxnVersion1=true to override.',
    )
  return spreadTransaction(transaction, v0)
}

function readUnsignedTransaction(global: PsbtMap): TransactionRecord {
  const transaction = readTransaction(global.get(UNSIGNED_TX) ?? new Uint8Array())
  if (transaction.inputs.some(({ script }) => script.length > 0))
    throw new InvalidTransactionBytes('The unsigned transaction of the PSBT is signed')
  return transaction
}

function spreadTransaction(transaction: TransactionRecord, v0: PsbtMaps): PsbtMaps {
  const { version, locktime = new Uint8Array(4), inputs, outputs = [] } = transaction
  const global = addFields(v0.global, [
    [PsbtGlobalKey.TX_VERSION, version],
    [PsbtGlobalKey.FALLBACK_LOCKTIME, locktime],
    [PsbtGlobalKey.INPUT_COUNT, encodeVarint(inputs.length)],
    [PsbtGlobalKey.OUTPUT_COUNT, encodeVarint(outputs.length)],
    [PsbtGlobalKey.VERSION, Uint8Array.of(2, 0, 0, 0)],
  ])
  global.delete(UNSIGNED_TX)
  return {
    global,
    inputs: inputs.map(({ prevout, sequence }, index) =>
      addFields(v0.inputs[index], [
        [PsbtInputKey.PREVIOUS_TXID, prevout.slice(0, 32)],
        [PsbtInputKey.OUTPUT_INDEX, prevout.slice(32)],
        [PsbtInputKey.SEQUENCE, sequence],
      ]),
    ),
    outputs: outputs.map(({ amount, script }, index) =>
      addFields(v0.outputs[index], [
        [PsbtOutputKey.AMOUNT, amount],
        [PsbtOutputKey.SCRIPT, script],
      ]),
    ),
  }
}

function addFields(map: PsbtMap | undefined, fields: [number, Uint8Array][]): PsbtMap {
  return new Map([
    ...(map ?? []),
    ...fields.map(([keyType, value]) => [toPsbtKey(keyType), value] as const),
  ])
}

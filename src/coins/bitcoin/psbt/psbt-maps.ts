import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { ByteReader } from '../bytes/byte-reader.ts'
import { ByteWriter } from '../bytes/byte-writer.ts'
import { InvalidTransactionBytes } from '../errors.ts'

/** From keys in hexadecimal, the byte of their type first, to values. */
export type PsbtMap = Map<string, Uint8Array>

export type PsbtMaps = { global: PsbtMap; inputs: PsbtMap[]; outputs: PsbtMap[] }

export type PsbtMapCounts = Record<'inputs' | 'outputs', number>

const MAGIC = [0x70, 0x73, 0x62, 0x74, 0xff]

export function toPsbtKey(keyType: number, keyData: Uint8Array = new Uint8Array()): string {
  return bytesToHex(Uint8Array.of(keyType, ...keyData))
}

export function getPsbtKeyType(key: string): number {
  return Number.parseInt(key.slice(0, 2), 16)
}

export function getPsbtField(
  map: PsbtMap | undefined,
  keyType: number,
  keyData?: Uint8Array,
): Uint8Array | undefined {
  return map?.get(toPsbtKey(keyType, keyData))
}

export function requirePsbtField(map: PsbtMap | undefined, keyType: number): Uint8Array {
  const value = getPsbtField(map, keyType)
  if (!value) throw new InvalidTransactionBytes(`Missing PSBT field ${toPsbtKey(keyType)}`)
  return value
}

/** What follows the type in the keys of all entries of that type. */
export function listPsbtKeyDatas(map: PsbtMap = new Map(), keyType: number): Uint8Array[] {
  return [...map.keys()]
    .filter(key => getPsbtKeyType(key) === keyType)
    .map(key => hexToBytes(key.slice(2)))
}

/** The global map tells how many others follow, in a way that depends on the version. */
export function readPsbtMaps(
  bytes: Uint8Array,
  countMaps: (global: PsbtMap) => PsbtMapCounts,
): PsbtMaps {
  const reader = new ByteReader(bytes)
  const global = readGlobalMap(reader)
  const counts = countMaps(global)
  // The counts may be a lie: no room is made for them in advance.
  const inputs = readMaps(reader, counts.inputs)
  const outputs = readMaps(reader, counts.outputs)
  if (reader.available > 0) throw new InvalidTransactionBytes('Unexpected bytes after the PSBT')
  return { global, inputs, outputs }
}

export function readGlobalMap(reader: ByteReader): PsbtMap {
  if (!reader.accept(...MAGIC)) throw new InvalidTransactionBytes('Invalid magic bytes')
  return readMap(reader)
}

export function writePsbtMaps({ global, inputs, outputs }: PsbtMaps): Uint8Array {
  const writer = new ByteWriter().writeSlice(Uint8Array.from(MAGIC))
  for (const map of [global, ...inputs, ...outputs]) {
    for (const [key, value] of map) writer.writeVarSlice(hexToBytes(key)).writeVarSlice(value)
    writer.writeUInt8(0)
  }
  return writer.buffer()
}

function readMaps(reader: ByteReader, count: number): PsbtMap[] {
  const maps: PsbtMap[] = []
  while (maps.length < count) maps.push(readMap(reader))
  return maps
}

/** An empty key ends the map. */
function readMap(reader: ByteReader): PsbtMap {
  const map: PsbtMap = new Map()
  for (let key = reader.readVarSlice(); key.length > 0; key = reader.readVarSlice()) {
    const hex = bytesToHex(key)
    if (map.has(hex)) throw new InvalidTransactionBytes(`Duplicate PSBT key ${hex}`)
    map.set(hex, reader.readVarSlice())
  }
  return map
}

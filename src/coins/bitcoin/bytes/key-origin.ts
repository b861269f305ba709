import { ByteReader } from './byte-reader.ts'
import { ByteWriter } from './byte-writer.ts'

/** Which seed a key comes from and how. */
export type KeyOrigin = {
  /** 4 bytes. */
  masterFingerprint: Uint8Array
  /** Hardened levels with the top bit set. */
  path: number[]
}

export type TaprootKeyOrigin = KeyOrigin & {
  /** The leaves of the script tree in which the key stands; none for the output's own key. */
  hashes: Uint8Array[]
}

export function encodeKeyOrigin({ masterFingerprint, path }: KeyOrigin): Uint8Array {
  const writer = new ByteWriter().writeSlice(masterFingerprint)
  for (const level of path) writer.writeUInt32(level)
  return writer.buffer()
}

export function decodeKeyOrigin(bytes: Uint8Array): KeyOrigin {
  return readKeyOrigin(new ByteReader(bytes))
}

export function encodeTaprootKeyOrigin({ hashes, ...origin }: TaprootKeyOrigin): Uint8Array {
  const writer = new ByteWriter().writeVarInt(hashes.length)
  for (const hash of hashes) writer.writeSlice(hash)
  return writer.writeSlice(encodeKeyOrigin(origin)).buffer()
}

export function decodeTaprootKeyOrigin(bytes: Uint8Array): TaprootKeyOrigin {
  const reader = new ByteReader(bytes)
  const hashes = reader.readList(() => reader.readSlice(32))
  return { hashes, ...readKeyOrigin(reader) }
}

function readKeyOrigin(reader: ByteReader): KeyOrigin {
  const masterFingerprint = reader.readSlice(4)
  const path: number[] = []
  while (reader.available > 0) path.push(reader.readUInt32())
  return { masterFingerprint, path }
}

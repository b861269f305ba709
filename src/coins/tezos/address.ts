import { blake2b } from '@noble/hashes/blake2.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { createBase58check } from '@scure/base'

const base58check = createBase58check(sha256)

type Curve = {
  address: string
  addressPrefix: readonly number[]
  /** The last kind of account signs with keys that no device has. */
  keyPrefix?: readonly number[]
  keyLength?: number
}

/** Their places are the numbers by which the chain, and the device app, name them. */
const curves: readonly Curve[] = [
  {
    address: 'tz1',
    addressPrefix: [6, 161, 159],
    keyPrefix: [13, 15, 37, 217],
    keyLength: 32,
  },
  {
    address: 'tz2',
    addressPrefix: [6, 161, 161],
    keyPrefix: [3, 254, 226, 86],
    keyLength: 33,
  },
  {
    address: 'tz3',
    addressPrefix: [6, 161, 164],
    keyPrefix: [3, 178, 139, 127],
    keyLength: 33,
  },
  { address: 'tz4', addressPrefix: [6, 161, 166] },
]
const CONTRACT = [2, 90, 121]
const BLOCK = [1, 52]
const OPERATION = [5, 116]

const HASH_LENGTH = 20
const UNCOMPRESSED_LENGTH = 65

function read(text: string, prefix: readonly number[], length: number): Uint8Array | undefined {
  try {
    const bytes = base58check.decode(text)
    const isMeant = prefix.every((byte, index) => bytes[index] === byte)
    const payload = bytes.slice(prefix.length)
    return isMeant && payload.length === length ? payload : undefined
  } catch {
    return undefined
  }
}

const write = (prefix: readonly number[], payload: Uint8Array): string =>
  base58check.encode(concatBytes(Uint8Array.from(prefix), payload))

/** Of an account, which belongs to a key: the number of its curve, and the hash. */
export function readAccountAddress(text: string): Uint8Array | undefined {
  const curve = curves.findIndex(({ address }) => text.startsWith(address))
  const hash = read(text, curves[curve]?.addressPrefix ?? [], HASH_LENGTH)
  return hash && concatBytes(Uint8Array.of(curve), hash)
}

export const readContractAddress = (text: string): Uint8Array | undefined =>
  text.startsWith('KT1') ? read(text, CONTRACT, HASH_LENGTH) : undefined

export const isAccountAddress = (text: string): boolean => readAccountAddress(text) !== undefined

export const isTezosAddress = (text: string): boolean =>
  isAccountAddress(text) || readContractAddress(text) !== undefined

export const readBlockHash = (text: string): Uint8Array | undefined => read(text, BLOCK, 32)

export const writeOperationHash = (hash: Uint8Array): string => write(OPERATION, hash)

/** The number of the key's curve, and the key. */
export function readPublicKey(text: string): Uint8Array | undefined {
  for (const [curve, { keyPrefix, keyLength = 0 }] of curves.entries()) {
    const key = keyPrefix && read(text, keyPrefix, keyLength)
    if (key) return concatBytes(Uint8Array.of(curve), key)
  }
  return undefined
}

export function toAddress(publicKey: string): string | undefined {
  const [curve = 0, ...key] = readPublicKey(publicKey) ?? []
  const { addressPrefix = [] } = curves[curve] ?? {}
  if (key.length === 0) return undefined
  return write(addressPrefix, blake2b(Uint8Array.from(key), { dkLen: HASH_LENGTH }))
}

/** The number of the curve by which an account signs. */
export const findCurve = (address: string): number =>
  curves.findIndex(({ address: start, keyPrefix }) => keyPrefix && address.startsWith(start))

/** As the chain writes a key that the device, or an older version, gives in hexadecimal. */
export function normalizePublicKey(key: string | undefined, address: string): string | undefined {
  const text = key?.trim()
  if (!text) return undefined
  if (readPublicKey(text)) return text
  const curve = curves[Math.max(0, findCurve(address))]
  if (!curve?.keyPrefix || !/^([0-9a-f]{2})+$/i.test(text)) return undefined
  const payload = compress(hexToBytes(text), curve.keyLength)
  return payload.length === curve.keyLength ? write(curve.keyPrefix, payload) : undefined
}

/** The device names the form of a key in a byte before it. */
function compress(key: Uint8Array, length: number | undefined): Uint8Array {
  if (length === 32) return key.length === 33 ? key.slice(1) : key
  if (key.length !== UNCOMPRESSED_LENGTH) return key
  return concatBytes(Uint8Array.of(2 + ((key[64] ?? 0) & 1)), key.slice(1, 33))
}

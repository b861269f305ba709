import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { base58, bech32 } from '@scure/base'
import { decode } from 'cborg'
import { crc32 } from '#core/encoding/crc32.ts'
import { getNetworkParameters } from '../network-parameters.ts'

/** What the first four bits of an address say. */
const kinds = { reward: 0xe, rewardOfScript: 0xf, byron: 0x8 }

/** The bytes of an address that takes payments on the network, in hexadecimal. */
export function readAddress(text: string, networkId: number): string | undefined {
  const bytes = readShelleyAddress(text, networkId) ?? readByronAddress(text, networkId)
  return bytes && bytesToHex(bytes)
}

export const isAddressOfNetwork = (text: string, networkId: number): boolean =>
  readAddress(text, networkId) !== undefined

export const isByronAddress = (hex: string): boolean => hex.startsWith(kinds.byron.toString(16))

/** As people write it. */
export function writeAddress(hex: string): string {
  const bytes = hexToBytes(hex)
  const [header = 0] = bytes
  const kind = header >> 4
  if (kind === kinds.byron) return base58.encode(bytes)
  const name = kind === kinds.reward || kind === kinds.rewardOfScript ? 'stake' : 'addr'
  const isMainnet = (header & 0xf) === 1
  return writeBech32(isMainnet ? name : `${name}_test`, bytes)
}

/** This chain's texts are longer than those for which the form was made. */
const writeBech32 = (prefix: string, bytes: Uint8Array) =>
  bech32.encode(prefix, bech32.toWords(bytes), false)

export const encodePoolId = (keyHash: string, currencyId: string): string =>
  writeBech32(getNetworkParameters(currencyId).poolIdPrefix, hexToBytes(keyHash))

/** The address of two keys, given by their hashes. */
export const joinBaseAddress = (networkId: number, paymentKey: string, stakeKey: string): string =>
  `0${networkId}${paymentKey}${stakeKey}`

export const joinRewardAddress = (networkId: number, stakeKey: string): string =>
  `e${networkId}${stakeKey}`

/** The hash of the key that spends from the address. Nothing where that is a script. */
export function getPaymentKey(hex: string): string | undefined {
  const kind = Number.parseInt(hex.slice(0, 1), 16)
  return kind < kinds.byron && kind % 2 === 0 ? hex.slice(2, 58) : undefined
}

export function getPaymentKeyOfAddress(text: string): string | undefined {
  const hex = readAddress(text, 1) ?? readAddress(text, 0)
  return hex && getPaymentKey(hex)
}

/** Bytes of each kind below that of Byron: header, payment key and, for the first four, stake key. */
const isWhole = (kind: number, length: number): boolean => {
  if (kind < 4) return length === 57
  return kind < 6 ? length > 29 && length <= 44 : length === 29
}

function readShelleyAddress(text: string, networkId: number): Uint8Array | undefined {
  const { prefix, bytes } = decodeBech32(text) ?? {}
  if (!bytes || prefix !== (networkId === 1 ? 'addr' : 'addr_test')) return undefined
  const [header = 0] = bytes
  const kind = header >> 4
  const isOfNetwork = (header & 0xf) === networkId
  return kind < kinds.byron && isOfNetwork && isWhole(kind, bytes.length) ? bytes : undefined
}

/** The hash of the key that owns the stake. Nothing where that is a script, or there is none. */
export function getStakeKeyOfAddress(text: string): string | undefined {
  const { bytes } = decodeBech32(text) ?? {}
  const kind = (bytes?.[0] ?? 0) >> 4
  const hasKey =
    (kind < 2 && bytes?.length === 57) || (kind === kinds.reward && bytes?.length === 29)
  return bytes && hasKey ? bytesToHex(bytes.slice(-28)) : undefined
}

function decodeBech32(text: string) {
  try {
    const { prefix, words } = bech32.decode(text as `${string}1${string}`, 150)
    return { prefix, bytes: bech32.fromWords(words) }
  } catch {
    return undefined
  }
}

const NETWORK_ATTRIBUTE = 2

/** Addresses of the chain's first years: a content that is CBOR once more, and its checksum. */
function readByronAddress(text: string, networkId: number): Uint8Array | undefined {
  try {
    const bytes = base58.decode(text)
    const [content, checksum] = decode(bytes, { useMaps: true, tags: { 24: inner => inner() } })
    if (!(content instanceof Uint8Array) || crc32(content) !== checksum) return undefined
    const [root, attributes] = decode(content, { useMaps: true })
    const isMainnet = !attributes.has(NETWORK_ATTRIBUTE)
    return root.length === 28 && isMainnet === (networkId === 1) ? bytes : undefined
  } catch {
    // Not base58, or not what was expected in it.
    return undefined
  }
}

import { numberToBytesBE } from '@noble/curves/utils.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { readAddress } from '../address.ts'
import { NETWORK_NAME } from '../config.ts'
import type { StellarMemo } from '../memo.ts'

// The ledger's XDR: numbers have 4 or 8 bytes, the highest first; all else is filled up to 4 bytes.

export type StellarAsset = { code: string; issuer: string }

export type StellarOperation =
  | { type: 'createAccount'; recipient: string; amount: bigint }
  /** Of the coin, without an asset. */
  | { type: 'payment'; recipient: string; amount: bigint; asset?: StellarAsset | undefined }
  | { type: 'changeTrust'; asset: StellarAsset }

export type StellarPayload = {
  sender: string
  fee: bigint
  sequence: bigint
  /** In seconds since 1970. */
  validUntil: bigint
  memo: StellarMemo
  operation: StellarOperation
}

const NETWORK = sha256(utf8ToBytes(NETWORK_NAME))
const SIGNATURE_LENGTH = 64
/** What follows the transaction in its envelope: one signature, and the end of its key. */
const TAIL_LENGTH = 4 + 4 + 4 + SIGNATURE_LENGTH

export const LARGEST_AMOUNT = 2n ** 63n - 1n

/** What the device signs: the network's name, the kind of envelope, the transaction. */
export function encodeTransaction(payload: StellarPayload): Uint8Array {
  const { sender, fee, sequence, validUntil, memo, operation } = payload
  return concatBytes(
    NETWORK,
    uint32(2),
    encodeMuxed(sender),
    uint32(fee),
    uint64(sequence),
    uint32(1), // valid within these times
    uint64(0n),
    uint64(validUntil),
    encodeMemo(memo),
    uint32(1), // operation
    uint32(0), // by the sender
    encodeOperation(operation),
    uint32(0),
  )
}

/** What the network takes, from what was signed or from an envelope without signatures. */
export function encodeEnvelope(
  payload: Uint8Array,
  signature: Uint8Array,
  key: Uint8Array,
): Uint8Array {
  if (signature.length !== SIGNATURE_LENGTH) throw new Error('A signature has 64 bytes')
  const tail = [uint32(1), key.slice(-4), uint32(SIGNATURE_LENGTH), signature]
  return concatBytes(findTransaction(payload), ...tail)
}

/** With the kind of envelope in front. */
function findTransaction(payload: Uint8Array): Uint8Array {
  const isAt = (part: Uint8Array, start: number) =>
    part.every((byte, i) => byte === payload[start + i])
  if (isAt(NETWORK, 0)) return payload.slice(NETWORK.length)
  const countAt = payload.length - 4
  if (isAt(uint32(2), 0) && isAt(uint32(0), countAt)) return payload.slice(0, countAt)
  throw new Error('Neither what was signed nor an envelope without signatures')
}

/** The hash of what was signed names the transaction. */
export const hashEnvelope = (envelope: Uint8Array): string =>
  bytesToHex(sha256(concatBytes(NETWORK, envelope.slice(0, -TAIL_LENGTH))))

function encodeOperation(operation: StellarOperation): Uint8Array {
  switch (operation.type) {
    case 'createAccount': {
      const { recipient, amount } = operation
      return concatBytes(uint32(0), encodeAccount(recipient), encodeAmount(amount))
    }
    case 'payment': {
      const { recipient, amount, asset } = operation
      const target = encodeMuxed(recipient)
      return concatBytes(uint32(1), target, encodeAsset(asset), encodeAmount(amount))
    }
    case 'changeTrust':
      return concatBytes(uint32(6), encodeAsset(operation.asset), encodeAmount(LARGEST_AMOUNT))
  }
}

function encodeAsset(asset: StellarAsset | undefined): Uint8Array {
  if (!asset) return uint32(0)
  const { code, issuer } = asset
  if (!/^[a-zA-Z0-9]{1,12}$/.test(code)) throw new Error(`${code} is no code of an asset`)
  const isShort = code.length <= 4
  const bytes = new Uint8Array(isShort ? 4 : 12)
  bytes.set(utf8ToBytes(code))
  return concatBytes(uint32(isShort ? 1 : 2), bytes, encodeAccount(issuer))
}

function encodeMemo({ type, value = '' }: StellarMemo): Uint8Array {
  switch (type) {
    case 'NO_MEMO':
      return uint32(0)
    case 'MEMO_TEXT': {
      const text = utf8ToBytes(value)
      const filling = new Uint8Array((4 - (text.length % 4)) % 4)
      return concatBytes(uint32(1), uint32(text.length), text, filling)
    }
    case 'MEMO_ID':
      return concatBytes(uint32(2), uint64(BigInt(value)))
    case 'MEMO_HASH':
      return concatBytes(uint32(3), hexToBytes(value))
    case 'MEMO_RETURN':
      return concatBytes(uint32(4), hexToBytes(value))
  }
}

function encodeAccount(address: string): Uint8Array {
  const { key, id } = decode(address)
  if (id !== undefined) throw new Error(`${address} is no plain account`)
  return concatBytes(uint32(0), key)
}

function encodeMuxed(address: string): Uint8Array {
  const { key, id } = decode(address)
  return id === undefined
    ? concatBytes(uint32(0), key)
    : concatBytes(uint32(0x100), uint64(id), key)
}

function decode(address: string) {
  const found = readAddress(address)
  if (!found) throw new Error(`${address} is no address of Stellar`)
  return found
}

function encodeAmount(amount: bigint): Uint8Array {
  if (amount > LARGEST_AMOUNT) throw new RangeError(`${amount} is more than the ledger can hold`)
  return uint64(amount)
}

const uint32 = (value: number | bigint) => numberToBytesBE(value, 4)
const uint64 = (value: bigint) => numberToBytesBE(value, 8)

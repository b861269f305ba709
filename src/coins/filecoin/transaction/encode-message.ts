import { Address } from '@glif/filecoin-address'
import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { base32nopad, base64 } from '@scure/base'
import { decode, encode } from 'cborg'
import { writeTokenTransfer } from '#core/encoding/contract-call.ts'
import { readHex } from '#core/encoding/hex.ts'
import { findEthereumForm, readFilecoinAddress } from '../address.ts'

/** How the chain numbers what a message can do. */
export const FilecoinMethod = { Transfer: 0, InvokeEVM: 3844450837 }

export type FilecoinMessage = {
  to: string
  from: string
  nonce: bigint
  value: bigint
  gasLimit: bigint
  gasFeeCap: bigint
  gasPremium: bigint
  method: number
  params: Uint8Array
}

/** A name of content: its kind, how it was hashed, and 32 bytes of hash. */
const CID_START = hexToBytes('0171a0e40220')
const hash = (bytes: Uint8Array) => blake2b(bytes, { dkLen: 32 })
const nameOf = (bytes: Uint8Array) => concatBytes(CID_START, hash(bytes))

export const encodeMessage = (message: FilecoinMessage): Uint8Array =>
  encode([
    0,
    addressBytes(message.to),
    addressBytes(message.from),
    message.nonce,
    amountBytes(message.value),
    message.gasLimit,
    amountBytes(message.gasFeeCap),
    amountBytes(message.gasPremium),
    message.method,
    message.params,
  ])

function addressBytes(text: string): Uint8Array {
  const address = readFilecoinAddress(text)
  if (!address) throw new Error('recipient and/or from address are not valid')
  return address.bytes
}

/** A byte for the sign stands before the number; nothing at all is 0. */
function amountBytes(amount: bigint): Uint8Array {
  if (amount < 0n) throw new RangeError(`${amount} is no amount`)
  if (amount === 0n) return new Uint8Array()
  const digits = amount.toString(16)
  return hexToBytes(`00${digits.length % 2 ? '0' : ''}${digits}`)
}

const readAmount = (bytes: Uint8Array): bigint => BigInt(`0x${bytesToHex(bytes) || 0}`)

type MessageFields = [
  version: number,
  to: Uint8Array,
  from: Uint8Array,
  nonce: number,
  value: Uint8Array,
  gasLimit: number,
  gasFeeCap: Uint8Array,
  gasPremium: Uint8Array,
  method: number,
  params: Uint8Array,
]

/** What the chain stores: the message with the signature of its sender. */
export const encodeSigned = (message: Uint8Array, signature: Uint8Array): Uint8Array =>
  concatBytes(
    Uint8Array.of(0x82),
    message,
    encode(concatBytes(Uint8Array.of(SECP256K1), signature)),
  )

const SECP256K1 = 1

export const hashSigned = (signed: string): string =>
  `b${base32nopad.encode(nameOf(hexToBytes(signed))).toLowerCase()}`

/** The same in the form in which services take it. */
export function toBroadcastBody(signed: string) {
  const [fields, signature]: [MessageFields, Uint8Array] = decode(hexToBytes(signed))
  const [version, to, from, nonce, value, gasLimit, gasFeeCap, gasPremium, method, params] = fields
  return {
    message: {
      version,
      method,
      nonce,
      params: base64.encode(params),
      to: new Address(to).toString(),
      from: new Address(from).toString(),
      gaslimit: gasLimit,
      gaspremium: String(readAmount(gasPremium)),
      gasfeecap: String(readAmount(gasFeeCap)),
      value: String(readAmount(value)),
    },
    signature: { type: signature[0], data: base64.encode(signature.slice(1)) },
  }
}

/** A message that somebody else has written down, in hexadecimal, in base64 or as plain text. */
export function readMessageText(text: string): Uint8Array {
  const bytes = readHex(text)
  if (bytes) return bytes
  try {
    return base64.decode(text)
  } catch {
    return utf8ToBytes(text)
  }
}

/** The call of a token's contract, as a message carries it. */
export function encodeTokenTransfer(recipient: string, amount: bigint): Uint8Array {
  const address = findEthereumForm(recipient)
  if (!address) throw new Error('address is not convertible to ethereum address')
  return encode(hexToBytes(writeTokenTransfer(address, amount)))
}

import { ed25519 } from '@noble/curves/ed25519.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { keccak_256 } from '@noble/hashes/sha3.js'
import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { bech32 } from '@scure/base'
import { writeProtobuf } from '#core/encoding/protobuf.ts'

/** As people write it to the network. */
export type SentTransaction = {
  nonce: number
  value: string
  receiver: string
  sender: string
  gasPrice: number
  gasLimit: number
  data?: string
  chainID: string
  version: number
  options: number
  signature: string
}

export const toAddress = (key: Uint8Array): string => bech32.encode('erd', bech32.toWords(key))
export const toKey = (address: string): Uint8Array =>
  Uint8Array.from(bech32.fromWords(bech32.decode(address as `${string}1${string}`).words))

/** The function that is called, and what it is given. */
export function readCall(data = ''): [name: string, ...values: string[]] {
  const [name = '', ...values] = Buffer.from(data, 'base64').toString().split('@')
  return [name, ...values]
}

export const readNumber = (hex = ''): bigint => BigInt(`0x${hex || '0'}`)

/** Nodes write the text anew from its fields, so whoever signed it in another order is refused. */
export function isSignedBySender(sent: SentTransaction): boolean {
  const { nonce, value, receiver, sender, gasPrice, gasLimit, data, chainID, version, options } =
    sent
  const fields = { nonce, value, receiver, sender, gasPrice, gasLimit }
  const text = JSON.stringify({ ...fields, ...(data && { data }), chainID, version, options })
  const signature = hexToBytes(sent.signature)
  const bytes = utf8ToBytes(text)
  return ed25519.verify(signature, options & 1 ? keccak_256(bytes) : bytes, toKey(sender))
}

const FEWEST_BYTES = 2

export function hashTransaction(sent: SentTransaction): string {
  const digits = BigInt(sent.value).toString(16)
  const even = digits.padStart(Math.max(FEWEST_BYTES, digits.length + (digits.length % 2)), '0')
  const message = writeProtobuf([
    [1, BigInt(sent.nonce)],
    [2, hexToBytes(`00${even}`)],
    [3, toKey(sent.receiver)],
    [5, toKey(sent.sender)],
    [7, BigInt(sent.gasPrice)],
    [8, BigInt(sent.gasLimit)],
    [9, new Uint8Array(Buffer.from(sent.data ?? '', 'base64'))],
    [10, sent.chainID],
    [11, BigInt(sent.version)],
    [12, hexToBytes(sent.signature)],
    [13, BigInt(sent.options)],
  ])
  return bytesToHex(blake2b(message, { dkLen: 32 }))
}

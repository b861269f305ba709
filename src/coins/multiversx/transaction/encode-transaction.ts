import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { type ProtobufMessage, writeProtobuf } from '#core/encoding/protobuf.ts'
import { readMultiversxAddress } from '../address.ts'

export type ChainTransaction = {
  nonce: number
  /** In decimals. */
  value: string
  receiver: string
  sender: string
  gasPrice: number
  gasLimit: number
  /** In base64. Missing in a plain payment. */
  data?: string | undefined
  chainID: string
  version: number
  options: number
}

const VERSION = 2
/** The signature is for the hash of the text. */
const SIGNED_BY_HASH = 1

type Parts = Omit<ChainTransaction, 'data' | 'version' | 'options'> & { data: string }

/** What the device signs. Nodes write the same text anew, so the order of its fields matters. */
export function encodeTransaction({ data, chainID, ...transaction }: Parts): string {
  const { nonce, value, receiver, sender, gasPrice, gasLimit } = transaction
  const written: ChainTransaction = {
    nonce,
    value,
    receiver,
    sender,
    gasPrice,
    gasLimit,
    ...(data && { data: base64.encode(utf8ToBytes(data)) }),
    chainID,
    version: VERSION,
    options: SIGNED_BY_HASH,
  }
  return JSON.stringify(written)
}

/** Bytes as the chain's own texts hold them: a whole number of them. */
export function toEvenHex(value: bigint): string {
  const digits = value.toString(16)
  return digits.length % 2 ? `0${digits}` : digits
}

/** The name by which the chain knows what was signed. */
export function hashSigned(signed: string): string {
  const transaction: ChainTransaction & { signature: string } = JSON.parse(signed)
  const { nonce, value, receiver, sender, gasPrice, gasLimit, data } = transaction
  const message: ProtobufMessage = [
    [1, BigInt(nonce)],
    // A sign, then the number.
    [2, concatBytes(Uint8Array.of(0), hexToBytes(toEvenHex(BigInt(value))))],
    [3, readMultiversxAddress(receiver)],
    [5, readMultiversxAddress(sender)],
    [7, BigInt(gasPrice)],
    [8, BigInt(gasLimit)],
    [9, data && base64.decode(data)],
    [10, transaction.chainID],
    [11, BigInt(transaction.version)],
    [12, hexToBytes(transaction.signature)],
    [13, BigInt(transaction.options)],
  ]
  return bytesToHex(blake2b(writeProtobuf(message), { dkLen: 32 }))
}

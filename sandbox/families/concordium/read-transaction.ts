import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { createBase58check } from '@scure/base'
import { decode, type TagDecodeControl } from 'cborg'
import { readBytes } from '../../device/bytes.ts'

// As the chain and the device's app read what the wallet writes. Nothing here is the wallet's own code.

const base58check = createBase58check(sha256)
export const writeAddress = (bytes: Uint8Array) => base58check.encode(Uint8Array.of(1, ...bytes))

/** An account has 2²⁴ addresses, which begin alike. */
export const accountOf = (address: string) =>
  bytesToHex(base58check.decode(address).subarray(1, 30))

export type Payment = {
  sender: string
  nonce: number
  energy: number
  expiry: number
  kind: number
  recipient: string
  amount: number
  memo?: string
  tokenId?: string
}

type Fraction = [exponent: number, mantissa: number]
type TokenTransfer = { amount: Fraction; recipient: Map<number, Uint8Array>; memo?: Uint8Array }

export function readPayment(bytes: Uint8Array): Payment {
  const reader = readBytes(bytes)
  const [sender, nonce, energy] = [reader.take(32), reader.number(8), reader.number(8)]
  const size = reader.number(4)
  const header = { sender: writeAddress(sender), nonce, energy, expiry: reader.number(8) }
  if (bytes.length !== 60 + size) throw new Error('The payload has another length')
  const payment = { ...header, ...readPayload(reader) }
  if (reader.hasMore()) throw new Error('Something follows the payload')
  return payment
}

type Reader = ReturnType<typeof readBytes>

function readPayload(reader: Reader) {
  const kind = reader.number(1)
  if (kind === 27) return { kind, ...readTokenUpdate(reader) }
  if (kind !== 3 && kind !== 22) throw new Error(`Unknown kind of transaction: ${kind}`)
  const recipient = writeAddress(reader.take(32))
  const memo = kind === 22 ? reader.take(reader.number(2)) : undefined
  return { kind, recipient, ...(memo && { memo: decode(memo) }), amount: reader.number(8) }
}

const keep = (read: TagDecodeControl) => read()
const tags = {
  4: keep,
  24: keep,
  40307: (read: TagDecodeControl) => new Map(read.entries()),
}

function readTokenUpdate(reader: Reader) {
  const tokenId = new TextDecoder().decode(reader.take(reader.number(1)))
  const operations = reader.take(reader.number(4))
  const [operation] = decode(operations, { tags }) as [{ transfer: TokenTransfer }]
  const { amount, memo } = operation.transfer
  return {
    tokenId,
    recipient: writeAddress(operation.transfer.recipient.get(3) ?? new Uint8Array()),
    amount: amount[1],
    ...(memo && { memo: decode(memo) }),
  }
}

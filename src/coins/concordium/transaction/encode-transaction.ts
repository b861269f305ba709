import { numberToBytesBE } from '@noble/curves/utils.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { decodeAddress } from '../address.ts'
import { encodeCborBytes, encodeCborHead, encodeCborText, major } from '../cbor.ts'
import { TOKEN_ID_MAX_LENGTH, TOKEN_MAX_DECIMALS } from '../config.ts'

export const ConcordiumTransactionType = {
  Transfer: 3,
  TransferWithMemo: 22,
  TokenUpdate: 27,
} as const

export type ConcordiumPayload =
  | { type: 'transfer'; recipient: string; amount: bigint; memo?: string | undefined }
  /** `operations` comes from `encodeTokenTransferOperations`. */
  | { type: 'token'; tokenId: string; operations: Uint8Array }

export type ConcordiumHeader = {
  sender: string
  nonce: bigint
  /** In seconds since 1970. */
  expiry: bigint
}

// What the device takes at most.
const MEMO_LIMIT = 256
const OPERATIONS_LIMIT = 512

const HEADER_LENGTH = 60
const SIGNATURE_ENERGY = 100
const TRANSFER_ENERGY = 300
const TOKEN_TRANSFER_ENERGY = 100

/** Whole numbers, the highest byte first. */
export const uint = numberToBytesBE

/** What the device signs. */
export function serializeAccountTransaction(
  { sender, nonce, expiry }: ConcordiumHeader,
  content: ConcordiumPayload,
): Uint8Array {
  const payload = encodePayload(content)
  return concatBytes(
    decodeAddress(sender),
    uint(nonce, 8),
    uint(computeEnergy(payload), 8),
    uint(payload.length, 4),
    uint(expiry, 8),
    payload,
  )
}

/** The chain charges exactly this much. */
function computeEnergy(payload: Uint8Array): number {
  const isToken = payload[0] === ConcordiumTransactionType.TokenUpdate
  const work = TRANSFER_ENERGY + (isToken ? TOKEN_TRANSFER_ENERGY : 0)
  return SIGNATURE_ENERGY + HEADER_LENGTH + payload.length + work
}

function encodePayload(content: ConcordiumPayload): Uint8Array {
  if (content.type === 'token') return encodeTokenUpdate(content)
  const recipient = decodeAddress(content.recipient)
  const amount = uint(content.amount, 8)
  const kind = (type: number) => Uint8Array.of(type)
  if (!content.memo) {
    return concatBytes(kind(ConcordiumTransactionType.Transfer), recipient, amount)
  }
  const memo = encodeCborText(content.memo)
  if (memo.length > MEMO_LIMIT) {
    throw new Error(`Memo size ${memo.length} bytes exceeds device limit of ${MEMO_LIMIT} bytes`)
  }
  return concatBytes(
    kind(ConcordiumTransactionType.TransferWithMemo),
    recipient,
    uint(memo.length, 2),
    memo,
    amount,
  )
}

function encodeTokenUpdate({
  tokenId,
  operations,
}: Extract<ConcordiumPayload, { type: 'token' }>): Uint8Array {
  const id = utf8ToBytes(tokenId)
  if (id.length < 1 || id.length > TOKEN_ID_MAX_LENGTH) {
    throw new Error(
      `Token id length ${id.length} is outside the device range of 1..${TOKEN_ID_MAX_LENGTH} bytes`,
    )
  }
  return concatBytes(
    Uint8Array.of(ConcordiumTransactionType.TokenUpdate),
    uint(id.length, 1),
    id,
    uint(operations.length, 4),
    operations,
  )
}

type TokenTransfer = {
  recipient: string
  amount: bigint
  decimals: number
  memo?: string | undefined
}

// Tags of CBOR: a decimal fraction, an account, and bytes that hold CBOR themselves.
const FRACTION = 4
const ACCOUNT = 40307
const NESTED = 24

/** One payment of a token, for its module on the chain. */
export function encodeTokenTransferOperations(transfer: TokenTransfer): Uint8Array {
  const { recipient, amount, decimals, memo } = transfer
  if (amount < 0n) throw new Error(`PLT amount must not be negative, got ${amount}`)
  if (amount >= 1n << 64n) {
    throw new Error(`PLT amount ${amount} exceeds the unsigned 64-bit range`)
  }
  if (!Number.isInteger(decimals) || decimals < 0 || decimals > TOKEN_MAX_DECIMALS) {
    throw new Error(`PLT decimals must be an integer in 0..${TOKEN_MAX_DECIMALS}, got ${decimals}`)
  }
  const head = encodeCborHead
  const exponent =
    decimals === 0 ? head(major.unsigned, 0) : head(major.negative, BigInt(decimals) - 1n)
  const entries = [
    [
      encodeCborText('amount'),
      head(major.tag, FRACTION),
      head(major.array, 2),
      exponent,
      head(major.unsigned, amount),
    ],
    [
      encodeCborText('recipient'),
      head(major.tag, ACCOUNT),
      head(major.map, 1),
      head(major.unsigned, 3),
      encodeCborBytes(decodeAddress(recipient)),
    ],
    ...(memo
      ? [[encodeCborText('memo'), head(major.tag, NESTED), encodeCborBytes(encodeCborText(memo))]]
      : []),
  ]
  const operations = concatBytes(
    head(major.array, 1),
    head(major.map, 1),
    encodeCborText('transfer'),
    head(major.map, entries.length),
    ...entries.flat(),
  )
  if (operations.length > OPERATIONS_LIMIT) {
    throw new Error(
      `PLT operations blob is ${operations.length} bytes, exceeding the device limit of ${OPERATIONS_LIMIT}`,
    )
  }
  return operations
}

/** An account's transaction, with one signature of the first key of its first credential. */
const SIGNED_BY_FIRST_KEY = hexToBytes('0001000100')
const SIGNATURE_LENGTH = 64

/** What is sent. Both come and go in hexadecimal. */
export function encodeSigned(transaction: string, signature: string): string {
  const bytes = hexToBytes(signature)
  if (bytes.length !== SIGNATURE_LENGTH) {
    throw new Error(`expected a signature of ${SIGNATURE_LENGTH} bytes, got ${bytes.length}`)
  }
  return bytesToHex(
    concatBytes(SIGNED_BY_FIRST_KEY, uint(bytes.length, 2), bytes, hexToBytes(transaction)),
  )
}

export const hashSigned = (signed: string): string => bytesToHex(sha256(hexToBytes(signed)))

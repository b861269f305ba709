import {
  getTransactionDecoder,
  getTransactionEncoder,
  type SignatureBytes,
  type Transaction,
} from '@solana/kit'
import { decodeMessage } from './read-message.ts'

export type SigningInput = {
  /** What the device signs. */
  messageBytes: Uint8Array
  /** When the message came as part of one, maybe with signatures of others. */
  transaction?: Uint8Array
}

const SIGNATURE_LENGTH = 64

/** Callers give a message or a whole transaction. What is neither counts as a message. */
export function detectMessage(bytes: Uint8Array): SigningInput {
  const own = decodeMessage(bytes)
  if (own?.end === bytes.length) return { messageBytes: bytes }
  // From version 1 on, the signatures come last.
  if (own?.message.version === 1) {
    const { numSignerAccounts } = own.message.header
    const isWhole = bytes.length === own.end + numSignerAccounts * SIGNATURE_LENGTH
    return isWhole
      ? { messageBytes: bytes.slice(0, own.end), transaction: bytes }
      : { messageBytes: bytes }
  }
  const count = readShortNumber(bytes)
  const messageBytes = count && bytes.slice(count.end + count.value * SIGNATURE_LENGTH)
  const inner = messageBytes && decodeMessage(messageBytes)
  const isWhole =
    inner?.end === messageBytes?.length &&
    inner?.message.version !== 1 &&
    inner?.message.header.numSignerAccounts === count?.value
  return inner && messageBytes && isWhole
    ? { messageBytes, transaction: bytes }
    : { messageBytes: bytes }
}

/** Seven bits a byte, the lowest first. */
function readShortNumber(bytes: Uint8Array): { value: number; end: number } | undefined {
  const end = bytes.findIndex(byte => byte < 0x80) + 1
  if (end === 0 || end > 3) return undefined
  const value = bytes
    .subarray(0, end)
    .reduce((sum, byte, index) => sum | ((byte & 0x7f) << (7 * index)), 0)
  return { value, end }
}

/** The transaction as it stands before the device signs: with the signatures that others gave. */
export function wrapMessageAsTransaction({ messageBytes, transaction }: SigningInput): Uint8Array {
  const message = decodeMessage(messageBytes)?.message
  if (!message) throw new Error('The message cannot be read')
  const given = transaction ? getTransactionDecoder().decode(transaction).signatures : {}
  const signers = message.staticAccounts.slice(0, message.header.numSignerAccounts)
  const signatures = signers.map(signer => [signer, withoutPlaceholder(given[signer])])
  return new Uint8Array(
    getTransactionEncoder().encode({
      messageBytes: messageBytes as unknown as Transaction['messageBytes'],
      signatures: Object.fromEntries(signatures),
    }),
  )
}

/** Some apps fill the place of a missing signature with ones. */
function withoutPlaceholder(signature?: SignatureBytes | null): SignatureBytes | null {
  return signature?.some(byte => byte !== 1) ? signature : null
}

import { concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'

const ED25519 = Uint8Array.of(0)
const LENGTH_DIGITS = 4

/** The transaction's length in four hexadecimal digits, the transaction, the signature with its key. */
export function combine(
  unsigned: string,
  [signature = '']: string[],
  { pubkey = '' }: { pubkey?: string } = {},
): string {
  const length = unsigned.length.toString(16).padStart(LENGTH_DIGITS, '0')
  if (length.length > LENGTH_DIGITS) throw new Error('sui: the transaction is too long')
  const proof = concatBytes(ED25519, hexToBytes(signature), hexToBytes(pubkey))
  return `${length}${unsigned}${base64.encode(proof)}`
}

export function readSignedForm(signed: string): { transactionBlock: string; signature: string } {
  const digits = signed.slice(0, LENGTH_DIGITS)
  if (signed.length < 6 || !/^[0-9a-f]{4}$/i.test(digits)) {
    throw new Error('sui: invalid serialized transaction payload for broadcast')
  }
  const end = LENGTH_DIGITS + Number.parseInt(digits, 16)
  return { transactionBlock: signed.slice(LENGTH_DIGITS, end), signature: signed.slice(end) }
}

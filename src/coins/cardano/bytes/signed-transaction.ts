import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { type DecodeOptions, decodeFirst, encode } from 'cborg'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'

const readInner = (inner: () => unknown) => inner()
/** Marks of bytes that hold CBOR, of fractions, of sets and of newer memos. */
const options: DecodeOptions = {
  useMaps: true,
  tags: { 24: readInner, 30: readInner, 258: readInner, 259: readInner },
}

const PARTS = 4
const LIST_OF_FOUR = 0x80 + PARTS
const KEY_WITNESSES = 0

type Witnesses = Map<number, unknown>

/**
 * Adds the signature of one key. The other parts stay as they came: written anew, they might have
 * another hash, and the signature would be void.
 */
export function combineCardanoSignature(
  transaction: string,
  signatures: string[],
  publicKey: string | undefined,
): string {
  const signature = takeOnlySignature('Cardano', signatures)
  if (!publicKey) throw new Error('cardano: combine requires the signing public key')
  const witness = [readBytes(publicKey, 32), readBytes(signature, 64)]
  const [body, witnessSet, ...rest] = splitTransaction(hexToBytes(transaction))
  const [witnesses] = decodeFirst(witnessSet, options) as [Witnesses, Uint8Array]
  if (!(witnesses instanceof Map)) {
    throw new TypeError('cardano: invalid transaction, witness set is not a CBOR map')
  }
  const known = witnesses.get(KEY_WITNESSES) ?? []
  if (!Array.isArray(known)) {
    throw new TypeError('cardano: invalid transaction, vkey witnesses is not a CBOR array')
  }
  const signed = encode(new Map(witnesses).set(KEY_WITNESSES, [...known, witness]))
  return bytesToHex(concatBytes(Uint8Array.of(LIST_OF_FOUR), body, signed, ...rest))
}

export const hashSignedTransaction = (transaction: string): string =>
  bytesToHex(blake2b(splitTransaction(hexToBytes(transaction))[0], { dkLen: 32 }))

/** The output that the first input spends. */
export function readFirstInput(transaction: string): { hash: string; index: number } | undefined {
  const [body] = splitTransaction(hexToBytes(transaction))
  const [fields] = decodeFirst(body, options) as [Map<number, [Uint8Array, number][]>, Uint8Array]
  const [input] = fields.get(0) ?? []
  return input && { hash: bytesToHex(input[0]), index: input[1] }
}

type Parts = [body: Uint8Array, witnesses: Uint8Array, isValid: Uint8Array, extra: Uint8Array]

/** Its parts as they were written. */
function splitTransaction(bytes: Uint8Array): Parts {
  const parts: Uint8Array[] = []
  try {
    for (let rest = bytes.slice(1); rest.length > 0; ) {
      const [, after] = decodeFirst(rest, options)
      parts.push(rest.slice(0, rest.length - after.length))
      rest = after.slice()
    }
  } catch (cause) {
    throw new Error('cardano: invalid transaction, not valid CBOR', { cause })
  }
  if (bytes[0] !== LIST_OF_FOUR || parts.length !== PARTS) {
    throw new TypeError('cardano: invalid transaction, expected a 4-element CBOR array')
  }
  return parts as Parts
}

function readBytes(hex: string, length: number): Uint8Array {
  const bytes = hexToBytes(hex)
  if (bytes.length !== length) throw new Error(`cardano: ${length} bytes expected`)
  return bytes
}

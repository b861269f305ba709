import { numberToBytesLE } from '@noble/curves/utils.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { base58 } from '@scure/base'

/** How a text is packed before it is signed, so that it can never pass for a transaction. */
export type OffchainEnvelope =
  | { version: 'legacy' }
  | { version: 0; signer: Uint8Array; appDomain?: string }
  | { version: 1; signers: Uint8Array[]; withLength?: boolean }

const SIGNING_DOMAIN = concatBytes(Uint8Array.of(0xff), utf8ToBytes('solana offchain'))
const MOST_SIGNERS = 0xff
const MOST_COUNTED_BYTES = 0xffff

export function buildOffchainMessage(message: Uint8Array, envelope: OffchainEnvelope): Uint8Array {
  const { version } = envelope
  const head = concatBytes(SIGNING_DOMAIN, Uint8Array.of(version === 1 ? 1 : 0))
  if (version === 'legacy') {
    const format = findMessageFormat(message, true)
    return concatBytes(head, Uint8Array.of(format), length(message), message)
  }
  if (version === 0) {
    const { signer, appDomain = '' } = envelope
    const domain = new Uint8Array(32)
    domain.set(utf8ToBytes(appDomain).subarray(0, domain.length))
    const format = findMessageFormat(message, false)
    return concatBytes(head, domain, Uint8Array.of(format, 1), signer, length(message), message)
  }
  const signers = sortAndDedupeSigners(envelope.signers)
  if (signers.length > MOST_SIGNERS) throw new Error(`Too many signers: ${signers.length}`)
  const size = envelope.withLength ? length(message) : new Uint8Array()
  return concatBytes(head, Uint8Array.of(signers.length), ...signers, size, message)
}

/** As one text, with all that it takes to check it. */
export function writeSignedMessage(signature: Uint8Array, envelope: Uint8Array): string {
  if (signature.length !== 64) {
    throw new Error(`Invalid signature length: ${signature.length} (expected 64)`)
  }
  return base58.encode(concatBytes(Uint8Array.of(1), signature, envelope))
}

function length(message: Uint8Array): Uint8Array {
  if (message.length > MOST_COUNTED_BYTES) {
    throw new Error(`Message too long: ${message.length} bytes (max is ${MOST_COUNTED_BYTES})`)
  }
  return numberToBytesLE(message.length, 2)
}

const ASCII = 0
const UTF8 = 1

/** What the device can show of the message. */
function findMessageFormat(message: Uint8Array, isLegacy: boolean): number {
  const limit = isLegacy ? 1232 : 15312
  if (message.length > limit) {
    throw new Error(`Message too long: ${message.length} bytes (max is ${limit})`)
  }
  const isLineFeed = (byte: number) => byte === 0x0a && !isLegacy
  if (message.every(byte => (byte >= 0x20 && byte <= 0x7e) || isLineFeed(byte))) return ASCII
  try {
    new TextDecoder('utf-8', { fatal: true }).decode(message)
    return UTF8
  } catch (cause) {
    throw new Error('Message is not valid printable ASCII or UTF-8', { cause })
  }
}

function sortAndDedupeSigners(keys: Uint8Array[]): Uint8Array[] {
  const compare = (one: Uint8Array, other: Uint8Array) => {
    const index = one.findIndex((byte, at) => byte !== other[at])
    return index < 0 ? 0 : (one[index] ?? 0) - (other[index] ?? 0)
  }
  const sorted = [...keys].sort(compare)
  return sorted.filter((key, index) => index === 0 || compare(key, sorted[index - 1] ?? key) !== 0)
}

import { hexToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { InvalidTransactionBytes } from '../errors.ts'

/** Reads hexadecimal and base64, the latter in both its alphabets. */
export function decodePsbtText(text: string): Uint8Array {
  if (!text) throw new InvalidTransactionBytes('Invalid PSBT: not valid base64')
  const trimmed = text.trim()
  const isHex = /^[0-9a-f]+$/i.test(trimmed) && trimmed.length % 2 === 0
  const bytes = isHex ? hexToBytes(trimmed) : decodeBase64(trimmed)
  if (bytes.length === 0) throw new InvalidTransactionBytes('Invalid PSBT: empty buffer')
  return bytes
}

function decodeBase64(text: string): Uint8Array {
  const digits = text.replace(/\s/g, '').replaceAll('-', '+').replaceAll('_', '/')
  try {
    return base64.decode(digits.padEnd(Math.ceil(digits.length / 4) * 4, '='))
  } catch (cause) {
    throw new InvalidTransactionBytes('Invalid PSBT: not valid base64', {}, { cause })
  }
}

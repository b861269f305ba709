import { bytesToHex } from '@noble/hashes/utils.js'

export function toHexaString(bytes: Uint8Array): string {
  return `0x${bytesToHex(bytes)}`
}

export function withHexPrefix(digits: string): `0x${string}` {
  return digits.startsWith('0x') ? (digits as `0x${string}`) : `0x${digits}`
}

/**
 * With or without "0x" in front. Nothing when the text is empty or no whole number of bytes; the
 * hash library's `hexToBytes`, for text that is known to be right, throws and takes no "0x".
 */
export function readHex(text: string): Uint8Array | undefined {
  const digits = text.startsWith('0x') ? text.slice(2) : text
  if (!/^([0-9a-f]{2})+$/i.test(digits)) return undefined
  return Uint8Array.from(digits.match(/../g) ?? [], pair => Number.parseInt(pair, 16))
}

/** Tests the "0x" form only; "0x" alone passes. */
export function isHexaString(value: unknown): value is string {
  return typeof value === 'string' && /^0x[0-9a-f]*$/i.test(value)
}

import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { decodeCashText, encodeCashText } from '#core/currencies/cash-text.ts'

const PREFIX = 'kaspa'

/** The first byte of an address. */
export const KaspaAddressType = { SCHNORR: 0, ECDSA: 1, P2SH: 8 } as const
export type KaspaAddressType = (typeof KaspaAddressType)[keyof typeof KaspaAddressType]

/** What stands around the key or the hash in the script that locks an output to such an address. */
const scriptForms = [
  { type: KaspaAddressType.SCHNORR, start: '20', end: 'ac', payloadLength: 32 },
  { type: KaspaAddressType.ECDSA, start: '21', end: 'ab', payloadLength: 33 },
  { type: KaspaAddressType.P2SH, start: 'aa20', end: '87', payloadLength: 32 },
]

export function encodeKaspaAddress(
  payload: Uint8Array,
  withoutPrefix = false,
  type: KaspaAddressType = KaspaAddressType.SCHNORR,
): string {
  const address = encodeCashText(PREFIX, Uint8Array.of(type, ...payload))
  return withoutPrefix ? address.slice(PREFIX.length + 1) : address
}

/** The script is in hexadecimal. */
export function addressFromScriptPublicKey(script: string, withoutPrefix = false): string {
  const form = scriptForms.find(
    ({ start, end, payloadLength }) =>
      script.startsWith(start) &&
      script.endsWith(end) &&
      script.length === start.length + 2 * payloadLength + end.length,
  )
  if (!form) throw new Error('Script public key version could not be determined.')
  const payload = hexToBytes(script.slice(form.start.length, -form.end.length))
  return encodeKaspaAddress(payload, withoutPrefix, form.type)
}

export function scriptPublicKeyOf(address: string): string {
  const decoded = decodeAddress(address)
  if (!decoded) throw new Error('kaspa: invalid address')
  const { start, end, payload } = decoded
  return start + bytesToHex(payload) + end
}

export const isKaspaAddress = (address: string): boolean => !!decodeAddress(address)

/**
 * Whether paying there takes a script one byte longer than the usual one, and the fee for it. The
 * length of the text tells it only of some kinds.
 */
export function isLongRecipient(address: string): boolean {
  const decoded = decodeAddress(address)
  return !!decoded && decoded.type !== KaspaAddressType.SCHNORR
}

function decodeAddress(address: string) {
  const [type, ...payload] = decodeCashText(PREFIX, address) ?? []
  const form = scriptForms.find(form => form.type === type && form.payloadLength === payload.length)
  return form && { ...form, payload: Uint8Array.from(payload) }
}

import { blake2b } from '@noble/hashes/blake2.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'

/**
 * Mixes all bytes with each other (ZIP 316), so that nobody can change a part of an address that the
 * eye does not compare.
 */
export function f4jumble(message: Uint8Array): Uint8Array {
  const [left, right] = split(message)
  const x = xor(right, stretch(0, left, right.length))
  const y = xor(left, shrink(0, x, left.length))
  const d = xor(x, stretch(1, y, x.length))
  return concatBytes(xor(y, shrink(1, d, y.length)), d)
}

export function f4jumbleInverse(jumbled: Uint8Array): Uint8Array {
  const [c, d] = split(jumbled)
  const y = xor(c, shrink(1, d, c.length))
  const x = xor(d, stretch(1, y, d.length))
  const left = xor(y, shrink(0, x, y.length))
  return concatBytes(left, xor(x, stretch(0, left, x.length)))
}

const HASH = 64

function split(message: Uint8Array): [Uint8Array, Uint8Array] {
  const middle = Math.min(HASH, Math.floor(message.length / 2))
  return [message.slice(0, middle), message.slice(middle)]
}

const xor = (one: Uint8Array, other: Uint8Array) =>
  one.map((byte, index) => byte ^ (other[index] ?? 0))

const shrink = (round: number, bytes: Uint8Array, dkLen: number) =>
  hash('UA_F4Jumble_H', [round, 0, 0], bytes, dkLen)

function stretch(round: number, bytes: Uint8Array, length: number): Uint8Array {
  const blocks = Array.from({ length: Math.ceil(length / HASH) }, (_, block) =>
    hash('UA_F4Jumble_G', [round, block & 0xff, block >> 8], bytes, HASH),
  )
  return concatBytes(...blocks).slice(0, length)
}

function hash(purpose: string, ending: number[], bytes: Uint8Array, dkLen: number): Uint8Array {
  const personalization = Uint8Array.of(...utf8ToBytes(purpose), ...ending)
  return blake2b(bytes, { dkLen, personalization })
}

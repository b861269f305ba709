import { bech32 } from '@scure/base'

const LETTERS = 'qpzry9x8gf2tvdw0s3jn54khce6mua7l'
const CHECKSUM_LENGTH = 8

/** Bytes with the prefix and the checksum that Bitcoin Cash has introduced for its addresses. */
export function encodeCashText(prefix: string, bytes: Uint8Array): string {
  const payload = bech32.toWords(bytes)
  const words = [...payload, ...computeChecksum(prefix, payload)]
  return `${prefix}:${words.map(word => LETTERS[word]).join('')}`
}

/** The prefix may be missing: many places leave it out. Nothing when the checksum is wrong. */
export function decodeCashText(prefix: string, text: string): Uint8Array | undefined {
  const letters = text.startsWith(`${prefix}:`) ? text.slice(prefix.length + 1) : text
  const words = Array.from(letters, letter => LETTERS.indexOf(letter))
  if (words.includes(-1)) return undefined
  const bytes = bech32.fromWordsUnsafe(words.slice(0, -CHECKSUM_LENGTH))
  if (!bytes || encodeCashText(prefix, bytes) !== `${prefix}:${letters}`) return undefined
  return bytes
}

const generators = [0x98f2bc8e61n, 0x79b76d99e2n, 0xf33e5fb3c4n, 0xae2eabe2a8n, 0x1e4f43e470n]

/** The remainder of a division of polynomials, as eight words of five bits. */
function computeChecksum(prefix: string, payload: number[]): number[] {
  const prefixWords = Array.from(prefix, letter => letter.charCodeAt(0) & 0x1f)
  const room = new Array<number>(CHECKSUM_LENGTH).fill(0)
  let remainder = 1n
  for (const word of [...prefixWords, 0, ...payload, ...room]) {
    const carried = remainder >> 35n
    remainder = ((remainder & 0x7ffffffffn) << 5n) ^ BigInt(word)
    generators.forEach((generator, bit) => {
      if ((carried >> BigInt(bit)) & 1n) remainder ^= generator
    })
  }
  return room.map((_, position) => {
    const shift = BigInt(5 * (CHECKSUM_LENGTH - 1 - position))
    return Number(((remainder ^ 1n) >> shift) & 0x1fn)
  })
}

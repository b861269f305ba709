import { bech32 } from '@scure/base'
import type { CurrencyNetwork } from './currency-network.ts'
import type { Destination } from './output-script.ts'

const LETTERS = 'qpzry9x8gf2tvdw0s3jn54khce6mua7l'
const CHECKSUM_LENGTH = 8
const HASH_LENGTH = 20

/** The first byte tells what is hashed, and that the hash has 20 bytes. */
const kinds = { keyHash: 0x00, scriptHash: 0x08 } as const

export function encodeCashAddress(
  destination: Destination,
  { cashPrefix }: CurrencyNetwork,
): string | undefined {
  if (!cashPrefix || destination.type === 'witness') return undefined
  const payload = bech32.toWords(Uint8Array.of(kinds[destination.type], ...destination.hash))
  const words = [...payload, ...computeCashChecksum(cashPrefix, payload)]
  return `${cashPrefix}:${words.map(word => LETTERS[word]).join('')}`
}

/** The prefix may be missing: many places leave it out. */
export function decodeCashAddress(
  address: string,
  network: CurrencyNetwork,
): Destination | undefined {
  const prefix = `${network.cashPrefix}:`
  const text = address === address.toUpperCase() ? address.toLowerCase() : address
  const letters = text.startsWith(prefix) ? text.slice(prefix.length) : text
  const words = Array.from(letters, letter => LETTERS.indexOf(letter))
  if (words.includes(-1)) return undefined

  const [kind, ...hash] = bech32.fromWordsUnsafe(words.slice(0, -CHECKSUM_LENGTH)) ?? []
  const type = (['keyHash', 'scriptHash'] as const).find(type => kinds[type] === kind)
  if (!type || hash.length !== HASH_LENGTH) return undefined
  const destination = { type, hash: Uint8Array.from(hash) }
  return encodeCashAddress(destination, network) === prefix + letters ? destination : undefined
}

const generators = [0x98f2bc8e61n, 0x79b76d99e2n, 0xf33e5fb3c4n, 0xae2eabe2a8n, 0x1e4f43e470n]

/** The remainder of a division of polynomials, as eight words of five bits. */
function computeCashChecksum(prefix: string, payload: number[]): number[] {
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

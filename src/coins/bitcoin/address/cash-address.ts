import { decodeCashText, encodeCashText } from '#core/currencies/cash-text.ts'
import type { CurrencyNetwork } from './currency-network.ts'
import type { Destination } from './output-script.ts'

const HASH_LENGTH = 20

/** The first byte tells what is hashed, and that the hash has 20 bytes. */
const kinds = { keyHash: 0x00, scriptHash: 0x08 } as const

export function encodeCashAddress(
  destination: Destination,
  { cashPrefix }: CurrencyNetwork,
): string | undefined {
  if (!cashPrefix || destination.type === 'witness') return undefined
  return encodeCashText(cashPrefix, Uint8Array.of(kinds[destination.type], ...destination.hash))
}

export function decodeCashAddress(
  address: string,
  { cashPrefix }: CurrencyNetwork,
): Destination | undefined {
  if (!cashPrefix) return undefined
  const text = address === address.toUpperCase() ? address.toLowerCase() : address
  const [kind, ...hash] = decodeCashText(cashPrefix, text) ?? []
  const type = (['keyHash', 'scriptHash'] as const).find(type => kinds[type] === kind)
  if (!type || hash.length !== HASH_LENGTH) return undefined
  return { type, hash: Uint8Array.from(hash) }
}

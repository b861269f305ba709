import { bech32, bech32m } from '@scure/base'
import type { CurrencyNetwork } from './currency-network.ts'
import type { Destination } from './output-script.ts'

export function encodeSegwitAddress(
  destination: Destination,
  { bech32: prefix, highestWitnessVersion = 0 }: CurrencyNetwork,
): string | undefined {
  if (!prefix || destination.type !== 'witness') return undefined
  const { version, program } = destination
  if (version > highestWitnessVersion || !hasRightLength(version, program)) return undefined
  // Later versions have a stronger checksum (BIP 350).
  const coder = version === 0 ? bech32 : bech32m
  return coder.encode(prefix, [version, ...coder.toWords(program)])
}

export function decodeSegwitAddress(
  address: string,
  network: CurrencyNetwork,
): Destination | undefined {
  const decoded = bech32.decodeUnsafe(address) ?? bech32m.decodeUnsafe(address)
  const [version, ...words] = decoded?.words ?? []
  const program = bech32.fromWordsUnsafe(words)
  if (version === undefined || !program) return undefined
  const destination = { type: 'witness', version, program } as const
  // Written back it differs when the prefix, the checksum or the length is not the right one.
  const isRight = encodeSegwitAddress(destination, network) === address.toLowerCase()
  return isRight ? destination : undefined
}

function hasRightLength(version: number, { length }: Uint8Array): boolean {
  return version === 0 ? length === 20 || length === 32 : length >= 2 && length <= 40
}

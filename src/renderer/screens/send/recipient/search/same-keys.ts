import type { CryptoCurrency } from '#core/currencies/currency.ts'

/** Whoever can spend from this address on one of the networks can do so on the other one, too. */
export function haveSameKeys(one: CryptoCurrency, other: CryptoCurrency, address: string): boolean {
  if (one.id === other.id) return true
  // VeChain and Celo write addresses as Ethereum does, but the device keeps other keys for them.
  if (/^0x[0-9a-f]{40}$/i.test(address)) return one.coinType === other.coinType
  // Bitcoin and its like write some addresses alike, and each has keys of its own.
  return one.family === other.family && one.family !== 'bitcoin'
}

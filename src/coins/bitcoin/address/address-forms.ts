import { decodeBase58Address, encodeBase58Address, splitBase58Address } from './base58-address.ts'
import { decodeCashAddress, encodeCashAddress } from './cash-address.ts'
import type { CurrencyNetwork } from './currency-network.ts'
import type { Destination } from './output-script.ts'
import { decodeSegwitAddress, encodeSegwitAddress } from './segwit-address.ts'

/** Nothing when the chain has no address for it. */
export function encodeAddress(
  destination: Destination,
  network: CurrencyNetwork,
): string | undefined {
  return (
    encodeSegwitAddress(destination, network) ??
    encodeCashAddress(destination, network) ??
    encodeBase58Address(destination, network)
  )
}

/** Nothing when the text is no address that can be paid on this chain. */
export function decodeAddress(address: string, network: CurrencyNetwork): Destination | undefined {
  return (
    decodeSegwitAddress(address, network) ??
    decodeCashAddress(address, network) ??
    decodeBase58Address(address, network)
  )
}

/** Also true for those addresses of a chain that this wallet cannot pay. */
export function isAddress(address: string, network: CurrencyNetwork): boolean {
  if (decodeAddress(address, network)) return true
  return !!network.hasOtherAddresses && splitBase58Address(address, network) !== undefined
}

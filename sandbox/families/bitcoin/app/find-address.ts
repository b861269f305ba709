import { type CurrencyCodec, findOutputAddress } from '#coins/bitcoin/address/currency-codec.ts'
import { requireData } from './bitcoin-app.ts'

/** Refuses scripts without an address: there is nothing that a person could compare. */
export function findAddress(script: Uint8Array, codec: CurrencyCodec): string {
  const address = findOutputAddress(script, codec)
  requireData(address)
  return address
}

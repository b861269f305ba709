import { fromBufferToBase58, getSs58AddressInfo } from '@polkadot-api/substrate-bindings'
import { getPolkadotChain } from './config.ts'

const KEY_LENGTH = 32

/**
 * A bare key is refused, though the chain could pay to it: the addresses of other chains look the same,
 * and nothing guards them against typing errors.
 */
export function isValidSs58Address(address: string, prefix = 0): boolean {
  const info = getSs58AddressInfo(address)
  return info.isValid && info.ss58Format === prefix && info.publicKey.length === KEY_LENGTH
}

export const isAddressOf = (currencyId: string, address: string): boolean =>
  isValidSs58Address(address, getPolkadotChain(currencyId).prefix)

export function readAccountKey(address: string): Uint8Array {
  const info = getSs58AddressInfo(address)
  if (!info.isValid) throw new Error(`${address} is no address`)
  return info.publicKey
}

export const writeAddress = (currencyId: string, key: Uint8Array): string =>
  fromBufferToBase58(getPolkadotChain(currencyId).prefix)(key)

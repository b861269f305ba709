import { sha256 } from '@noble/hashes/sha2.js'
import { createBase58check } from '@scure/base'
import type { CurrencyNetwork } from './currency-network.ts'
import type { Destination } from './output-script.ts'

const HASH_LENGTH = 20

export function encodeBase58Address(
  destination: Destination,
  network: CurrencyNetwork,
): string | undefined {
  if (destination.type === 'witness') return undefined
  const version = destination.type === 'keyHash' ? network.pubKeyHash : network.scriptHash
  const versionBytes = version > 0xff ? [version >> 8, version & 0xff] : [version]
  return base58checkOf(network).encode(Uint8Array.of(...versionBytes, ...destination.hash))
}

export function decodeBase58Address(
  address: string,
  network: CurrencyNetwork,
): Destination | undefined {
  const { version, hash } = splitBase58Address(address, network) ?? {}
  if (!hash) return undefined
  if (version === network.pubKeyHash) return { type: 'keyHash', hash }
  return version === network.scriptHash ? { type: 'scriptHash', hash } : undefined
}

/** Of any version that is as long as the chain's own ones. */
export function splitBase58Address(
  address: string,
  network: CurrencyNetwork,
): { version: number; hash: Uint8Array } | undefined {
  const payload = decodeBase58check(address, network)
  const versionLength = network.pubKeyHash > 0xff ? 2 : 1
  if (payload?.length !== versionLength + HASH_LENGTH) return undefined
  const version = payload.slice(0, versionLength).reduce((high, low) => high * 0x100 + low)
  return { version, hash: payload.slice(versionLength) }
}

/** Nothing when the text is not base58 or its checksum is wrong. */
export function decodeBase58check(
  text: string,
  network: Pick<CurrencyNetwork, 'hash'>,
): Uint8Array | undefined {
  try {
    return base58checkOf(network).decode(text)
  } catch {
    return undefined
  }
}

/** The checksum begins the hash of the hash. */
function base58checkOf({ hash = sha256 }: Pick<CurrencyNetwork, 'hash'>) {
  return createBase58check(hash)
}

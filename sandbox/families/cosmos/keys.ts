import { secp256k1 } from '@noble/curves/secp256k1.js'
import { keccak_256 } from '@noble/hashes/sha3.js'
import { bech32 } from '@scure/base'
import { secp256k1Key } from '../../device/test-keys.ts'

/** Chains of these addresses take Ethereum's keys and hashes only. */
export const hasEthereumKeys = (prefix: string): boolean => prefix === 'inj'

export function addressOf(prefix: string, path: number[]): string {
  const { node } = secp256k1Key(path)
  const hash = hasEthereumKeys(prefix)
    ? keccak_256(
        secp256k1.Point.fromBytes(node.publicKey ?? new Uint8Array())
          .toBytes(false)
          .slice(1),
      ).slice(-20)
    : (node.pubKeyHash ?? new Uint8Array())
  return bech32.encode(prefix, bech32.toWords(hash))
}

import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { createBase58check } from '@scure/base'
import { getKeyDestination } from '#coins/bitcoin/address/key-destination.ts'
import { encodeOutputScript } from '#coins/bitcoin/address/output-script.ts'
import { WalletDerivationMode } from '#coins/bitcoin/address/wallet-derivation-mode.ts'
import { LegacyAddressFormat } from '#coins/bitcoin/device-app/device-codes.ts'
import { uint32 } from '../../../device/bytes.ts'
import { secp256k1Key } from '../../../device/test-keys.ts'
import type { ChainRules } from '../chain/chain-rules.ts'

const base58check = createBase58check(sha256)

/** A kind of accounts: how a key locks their coins, and where their keys lie. */
export type AccountKind = {
  mode: WalletDerivationMode
  /** The first level of their paths. */
  purpose: number
  policyTemplate: string
  /** Older apps do not know Taproot. */
  legacyFormat?: number
}

export const accountKinds: AccountKind[] = [
  {
    mode: WalletDerivationMode.LEGACY,
    purpose: 44,
    policyTemplate: 'pkh(@0/**)',
    legacyFormat: LegacyAddressFormat.legacy,
  },
  {
    mode: WalletDerivationMode.SEGWIT,
    purpose: 49,
    policyTemplate: 'sh(wpkh(@0/**))',
    legacyFormat: LegacyAddressFormat.p2sh,
  },
  {
    mode: WalletDerivationMode.NATIVE_SEGWIT,
    purpose: 84,
    policyTemplate: 'wpkh(@0/**)',
    legacyFormat: LegacyAddressFormat.bech32,
  },
  { mode: WalletDerivationMode.TAPROOT, purpose: 86, policyTemplate: 'tr(@0/**)' },
]

/** In the form of the chain's own wallets. */
export function getExtendedKey(path: number[], { codec: { network } }: ChainRules): string {
  const key = base58check.decode(secp256k1Key(path).node.publicExtendedKey)
  return base58check.encode(concatBytes(uint32(network.bip32.public), key.slice(4)))
}

/** Names the seed. */
export function getMasterFingerprint(): Uint8Array {
  return uint32(secp256k1Key([]).node.fingerprint)
}

/** What locks the coins of the key at a path. */
export async function getOwnScript(
  path: number[],
  mode: WalletDerivationMode,
  { codec: { network } }: ChainRules,
): Promise<Uint8Array> {
  const publicKey = secp256k1.getPublicKey(secp256k1Key(path).privateKey)
  return encodeOutputScript(await getKeyDestination(publicKey, mode, network), network)
}

import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { HARDENED } from '#core/derivation/derivation-path.ts'
import type { KeyOrigin } from '../../bytes/key-origin.ts'
import { encodeVarint } from '../../bytes/varint.ts'
import { MerkleTree } from './merkle-tree.ts'

/** A wallet policy (BIP 388) with one key. */
export type SingleSigPolicy = {
  /** Such as `wpkh(@0/**)`. */
  descriptorTemplate: string
  keys: [keyInformation: string]
}

const POLICY_VERSION = 2
export function createSingleSigPolicy(
  descriptorTemplate: string,
  accountOrigin: KeyOrigin,
  accountXpub: string,
): SingleSigPolicy {
  return { descriptorTemplate, keys: [writeKeyInformation(accountOrigin, accountXpub)] }
}

export function serializePolicy({ descriptorTemplate, keys }: SingleSigPolicy): Uint8Array {
  const template = utf8ToBytes(descriptorTemplate)
  const name = new Uint8Array()
  return concatBytes(
    Uint8Array.of(POLICY_VERSION, name.length),
    encodeVarint(template.length),
    sha256(template),
    encodeVarint(keys.length),
    MerkleTree.fromElements(keys.map(key => utf8ToBytes(key))).getRoot(),
  )
}

export function getWalletId(policy: SingleSigPolicy): Uint8Array {
  return sha256(serializePolicy(policy))
}

/** Such as `[f5acc2fd/84'/0'/0']xpub6C…`. */
function writeKeyInformation({ masterFingerprint, path }: KeyOrigin, xpub: string): string {
  const levels = path.map(level => (level < HARDENED ? `${level}` : `${level - HARDENED}'`))
  return `[${[bytesToHex(masterFingerprint), ...levels].join('/')}]${xpub}`
}

import { secp256k1 } from '@noble/curves/secp256k1.js'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { addressOf } from '../../device/ethereum-address.ts'
import { secp256k1Key } from '../../device/test-keys.ts'

export const publicKeyAt = (path: number[]): Uint8Array =>
  secp256k1.getPublicKey(secp256k1Key(path).privateKey, false)

export const addressAt = (account: number): string =>
  `0x${addressOf(publicKeyAt(splitDerivationPath(`44'/818'/0'/0/${account}`)))}`

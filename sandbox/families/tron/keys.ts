import { secp256k1 } from '@noble/curves/secp256k1.js'
import { utils } from 'tronweb'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { secp256k1Key } from '../../device/test-keys.ts'

export const keyAt = (path: number[]): Uint8Array => secp256k1Key(path).privateKey

/** In full, as the app gives it. */
export const publicKeyAt = (path: number[]): Uint8Array =>
  secp256k1.getPublicKey(keyAt(path), false)

export const addressOf = (publicKey: Uint8Array): string =>
  utils.crypto.getBase58CheckAddress(utils.crypto.computeAddress(publicKey))

export const addressAt = (account: number): string =>
  addressOf(publicKeyAt(splitDerivationPath(`44'/195'/${account}'/0/0`)))

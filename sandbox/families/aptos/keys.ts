import { createHash } from 'node:crypto'
import { ed25519 } from '@noble/curves/ed25519.js'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { ed25519Key } from '../../device/test-keys.ts'

export const publicKeyAt = (path: number[]): Uint8Array => ed25519.getPublicKey(ed25519Key(path))

/** An account is named after the only key that it takes. */
export const addressOf = (publicKey: Uint8Array): string =>
  `0x${createHash('sha3-256').update(publicKey).update(Uint8Array.of(0)).digest('hex')}`

export const addressAt = (account: number): string =>
  addressOf(publicKeyAt(splitDerivationPath(`44'/637'/${account}'/0'/0'`)))

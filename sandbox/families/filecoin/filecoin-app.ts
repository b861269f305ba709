import { secp256k1 } from '@noble/curves/secp256k1.js'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { createPlainApp } from '../../device/plain-app.ts'
import { secp256k1Key } from '../../device/test-keys.ts'
import { addressOf, describeMessage, hashForSignature, signHash } from './read-message.ts'

const publicKeyAt = (path: number[]) => secp256k1.getPublicKey(secp256k1Key(path).privateKey, false)

export const addressAt = (account: number): string =>
  addressOf(publicKeyAt(splitDerivationPath(`44'/461'/0'/0/${account}`)))

export const filecoinApp = createPlainApp({
  name: 'Filecoin',
  version: '1.0.5',
  currencyId: 'filecoin',
  publicKeyAt,
  addressOf,
  review: describeMessage,
  sign: (path, message) => signHash(hashForSignature(message), secp256k1Key(path).privateKey),
})

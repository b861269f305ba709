import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { createPlainApp } from '../../device/plain-app.ts'
import { secp256k1Key } from '../../device/test-keys.ts'
import { writeCoins } from '../../device/write-coins.ts'
import { PublicKey } from './casper-sdk.ts'
import { readTransfer } from './read-transfer.ts'

const publicKeyAt = (path: number[]) => secp256k1.getPublicKey(secp256k1Key(path).privateKey)
const toHex = (key: Uint8Array) => `02${Buffer.from(key).toString('hex')}`

/** As the network writes it. */
export const addressAt = (path: number[]): string => toHex(publicKeyAt(path))

export const casperApp = createPlainApp({
  name: 'Casper',
  version: '3.0.8',
  currencyId: 'casper',
  publicKeyAt,
  // The device shows which letters are capitals.
  addressOf: key => PublicKey.fromHex(toHex(key)).toHex(true),
  review(bytes) {
    const { to, amount, id } = readTransfer(bytes)
    return [writeCoins('casper', amount), `To ${to}`, ...(id ? [`Transfer ID ${id}`] : [])]
  },
  sign: (path, bytes) =>
    secp256k1.sign(sha256(readTransfer(bytes).hash), secp256k1Key(path).privateKey, {
      prehash: false,
      // Real devices make either of the two.
      lowS: false,
    }),
})

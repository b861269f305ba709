import { ed25519 } from '@noble/curves/ed25519.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { createPlainApp } from '../../device/plain-app.ts'
import { ed25519Key } from '../../device/test-keys.ts'
import { writeCoins } from '../../device/write-coins.ts'
import { readTransaction } from './read-transaction.ts'

/** What stands before a transaction to say that it is one. */
const INTENT = Uint8Array.of(0, 0, 0)

export const addressAt = (path: number[]): string => addressOf(publicKeyAt(path))

export const suiApp = createPlainApp({
  name: 'Sui',
  version: '1.1.0',
  currencyId: 'sui',
  publicKeyAt,
  addressOf,
  review(message) {
    if (bytesToHex(message.slice(0, INTENT.length)) !== bytesToHex(INTENT)) {
      throw new Error('not a transaction')
    }
    const { calls, amounts, addresses, gasData, commands } = readTransaction(
      message.slice(INTENT.length),
    )
    // Only the gas coin is known to be one of Sui; a token's decimals are not in the transaction.
    const isToken = commands.some(
      ({ SplitCoins }) => SplitCoins && SplitCoins.coin.$kind !== 'GasCoin',
    )
    return [
      ...calls,
      ...amounts.map(amount => (isToken ? `${amount} units` : writeCoins('sui', amount))),
      ...addresses,
      `Gas ${writeCoins('sui', String(gasData.budget))}`,
    ]
  },
  sign: (path, message) => ed25519.sign(hash(message), ed25519Key(path)),
})

function publicKeyAt(path: number[]): Uint8Array {
  return ed25519.getPublicKey(ed25519Key(path))
}

function addressOf(publicKey: Uint8Array): string {
  return `0x${bytesToHex(hash(concatBytes(Uint8Array.of(0), publicKey)))}`
}

const hash = (bytes: Uint8Array) => blake2b(bytes, { dkLen: 32 })

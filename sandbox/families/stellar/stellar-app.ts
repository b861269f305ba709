import { ed25519 } from '@noble/curves/ed25519.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { type Operation, StrKey } from '@stellar/stellar-base'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { createPlainApp } from '../../device/plain-app.ts'
import { ed25519Key } from '../../device/test-keys.ts'
import { writeCoins } from '../../device/write-coins.ts'
import { readPayload } from './read-transaction.ts'

const publicKeyAt = (path: number[]): Uint8Array => ed25519.getPublicKey(ed25519Key(path))
const addressOf = (key: Uint8Array): string => StrKey.encodeEd25519PublicKey(Buffer.from(key))

export const addressAt = (account: number): string =>
  addressOf(publicKeyAt(splitDerivationPath(`44'/148'/${account}'`)))

export const stellarApp = createPlainApp({
  name: 'Stellar',
  version: '5.8.1',
  currencyId: 'stellar',
  publicKeyAt,
  addressOf,
  review(payload) {
    const { operations, memo, fee } = readPayload(payload)
    const note = memo.value ? [`Memo ${memo.type} ${memo.value.toString('hex')}`] : []
    return [...operations.flatMap(describe), ...note, `Fee ${writeCoins('stellar', fee)}`]
  },
  // The ledger checks the signature of the hash.
  sign: (path, payload) => ed25519.sign(sha256(payload), ed25519Key(path)),
})

function describe(operation: Operation): string[] {
  switch (operation.type) {
    case 'payment':
      return [`Send ${operation.amount} ${operation.asset.getCode()}`, operation.destination]
    case 'createAccount':
      return [`Create account ${operation.startingBalance} XLM`, operation.destination]
    case 'changeTrust':
      return ['Change trust', String(operation.line)]
    default:
      return [operation.type]
  }
}

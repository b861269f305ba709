import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha512 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { decode, deriveAddress, encodeForSigning, type Payment } from 'xrpl'
import { createPlainApp } from '../../device/plain-app.ts'
import { secp256k1Key } from '../../device/test-keys.ts'
import { writeCoins } from '../../device/write-coins.ts'

export const xrpApp = createPlainApp({
  name: 'XRP',
  version: '2.4.0',
  currencyId: 'ripple',
  p2: 0x40, // secp256k1
  publicKeyAt,
  addressOf: publicKey => deriveAddress(bytesToHex(publicKey)),
  review(transaction) {
    const { Amount, Fee, Destination, DestinationTag } = decodePayment(transaction)
    const tag = DestinationTag === undefined ? [] : [`Tag ${DestinationTag}`]
    const write = (drops: unknown) => writeCoins('ripple', String(drops))
    return [write(Amount), `Fee ${write(Fee)}`, Destination, ...tag]
  },
  sign(path, transaction) {
    // The ledger signs the first half of the hash.
    const hash = sha512(hexToBytes(encodeForSigning(decodePayment(transaction)))).slice(0, 32)
    const options = { prehash: false, format: 'der' } as const
    return secp256k1.sign(hash, secp256k1Key(path).privateKey, options)
  },
})

export function publicKeyAt(path: number[]): Uint8Array {
  return secp256k1Key(path).node.publicKey ?? new Uint8Array()
}

const decodePayment = (bytes: Uint8Array) => decode(bytesToHex(bytes)) as unknown as Payment

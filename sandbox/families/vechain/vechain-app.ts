import { bytesToHex } from '@noble/hashes/utils.js'
import { Transaction } from '@vechain/sdk-core'
import { addressOf } from '../../device/ethereum-address.ts'
import { createPlainApp } from '../../device/plain-app.ts'
import { secp256k1Key } from '../../device/test-keys.ts'
import { writeCoins } from '../../device/write-coins.ts'
import { publicKeyAt } from './keys.ts'
import { readTransfer } from './token-call.ts'

export const vechainApp = createPlainApp({
  name: 'Vechain',
  version: '1.2.0',
  currencyId: 'vechain',
  publicKeyAt,
  // The wallet writes it with a checksum.
  addressOf: publicKey => `0x${addressOf(publicKey).toLowerCase()}`,
  review(bytes) {
    const { clauses, gas } = Transaction.decode(bytes, false).body
    return [
      ...clauses.flatMap(({ to, value, data }) => {
        const transfer = readTransfer(data)
        if (!transfer) return [writeCoins('vechain', String(BigInt(value))), `To ${to}`]
        return [`Token ${to}`, `Amount ${transfer.amount}`, `To ${transfer.to}`]
      }),
      `Gas ${gas}`,
    ]
  },
  sign(path, bytes) {
    const { signature } = Transaction.decode(bytes, false).sign(secp256k1Key(path).privateKey)
    if (!signature) throw new Error(`${bytesToHex(bytes)} cannot be signed`)
    return signature
  },
})

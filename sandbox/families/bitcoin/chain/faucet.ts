import { secp256k1 } from '@noble/curves/secp256k1.js'
import { script, Transaction, type TxOutput } from 'bitcoinjs-lib'
import { addressFromOutputScript } from '#coins/bitcoin/address/currency-codec.ts'
import { hashOf } from '../../../services/hash.ts'
import type { ChainRules } from './chain-rules.ts'
import { hashForSignature, lockOfKey } from './owner-signature.ts'

const secretKey = Uint8Array.from(Buffer.from(hashOf('the faucet of the sandbox'), 'hex'))
const pubkey = secp256k1.getPublicKey(secretKey)

const FEE = 1_000n
/** Where the fee does not follow from the size. */
const HIGH_FEE = 10_000n

/** Somebody else's address. */
export function getFaucetAddress(rules: ChainRules): string {
  return addressFromOutputScript(lockOfKey(pubkey, rules), rules.codec)
}

/** Pays from somebody else's coin, which `source` makes: it gives the id of the transaction. */
export function signFaucetPayment(
  outputs: TxOutput[],
  source: (coin: TxOutput) => string,
  rules: ChainRules,
): string {
  const lock = lockOfKey(pubkey, rules)
  const fee = rules.format?.leastFee ? HIGH_FEE : FEE
  const value = outputs.reduce((sum, output) => sum + output.value, fee * BigInt(outputs.length))
  const payment = rules.format?.create() ?? Object.assign(new Transaction(), { version: 2 })
  payment.addInput(Buffer.from(source({ script: lock, value }), 'hex').reverse(), 0)
  for (const output of outputs) payment.addOutput(output.script, output.value)
  const spent = [{ script: lock, value }]
  const input = { transaction: payment, index: 0, spent, isWitness: false }
  const hash = hashForSignature(input, lock, rules)
  const signature = secp256k1.sign(hash, secretKey, { prehash: false, format: 'der' })
  payment.setInputScript(0, script.compile([Uint8Array.of(...signature, rules.hashType), pubkey]))
  return payment.toHex()
}

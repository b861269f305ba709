import { secp256k1 } from '@noble/curves/secp256k1.js'
import { payments, script, Transaction, type TxOutput } from 'bitcoinjs-lib'
import { addressFromOutputScript } from '#coins/bitcoin/address/currency-codec.ts'
import { hashOf } from '../../../services/hash.ts'
import type { ChainRules } from './chain-rules.ts'
import { hashForSignature } from './owner-signature.ts'

const secretKey = Uint8Array.from(Buffer.from(hashOf('the faucet of the sandbox'), 'hex'))
const pubkey = secp256k1.getPublicKey(secretKey)
const lock = payments.p2pkh({ pubkey }).output ?? new Uint8Array()

const FEE = 1_000n

/** Somebody else's address. */
export function getFaucetAddress({ codec }: ChainRules): string {
  return addressFromOutputScript(lock, codec)
}

/** Pays from somebody else's coin, which `source` makes: it gives the id of the transaction. */
export function signFaucetPayment(
  outputs: TxOutput[],
  source: (coin: TxOutput) => string,
  rules: ChainRules,
): string {
  const value = outputs.reduce((sum, output) => sum + output.value, FEE * BigInt(outputs.length))
  const payment = new Transaction()
  payment.version = 2
  payment.addInput(Buffer.from(source({ script: lock, value }), 'hex').reverse(), 0)
  for (const output of outputs) payment.addOutput(output.script, output.value)
  const input = { transaction: payment, index: 0, isWitness: false }
  const hash = hashForSignature(input, lock, value, rules)
  const signature = secp256k1.sign(hash, secretKey, { prehash: false, format: 'der' })
  payment.setInputScript(0, script.compile([Uint8Array.of(...signature, rules.hashType), pubkey]))
  return payment.toHex()
}

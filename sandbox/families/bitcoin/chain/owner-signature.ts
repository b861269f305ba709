import { schnorr, secp256k1 } from '@noble/curves/secp256k1.js'
import { ripemd160 } from '@noble/hashes/legacy.js'
import { crypto, payments, script, Transaction } from 'bitcoinjs-lib'
import type { ChainRules } from './chain-rules.ts'
import type { Spending } from './formats/transaction-format.ts'

/** What the coins of a key are locked with, on chains of every kind. */
export function lockOfKey(pubkey: Uint8Array, { codec }: ChainRules): Uint8Array {
  const { hash } = codec.network
  const lock = hash ? payments.p2pkh({ hash: ripemd160(hash(pubkey)) }) : payments.p2pkh({ pubkey })
  return lock.output ?? new Uint8Array()
}

/** Whether an input is unlocked by one key, in one of the ways in which accounts keep their coins. */
export function isSignedByOwner(spending: Spending, rules: ChainRules): boolean {
  try {
    return hasOwnSignature(spending, rules)
  } catch {
    return false // where a key or a signature should be are other bytes
  }
}

function hasOwnSignature(spending: Spending, rules: ChainRules): boolean {
  const { transaction, index, spent } = spending
  const input = transaction.ins[index]
  const output = spent[index]
  if (!input || !output) return false
  const { witness } = input
  const isWitness = witness.length > 0
  if (isWitness && !rules.codec.network.hasSegwit) return false
  if (isTaproot(output.script)) return input.script.length === 0 && isTaprootSigned(spending)

  const pushes = (script.decompile(input.script) ?? []).filter(part => part instanceof Uint8Array)
  const redeemScript = isWitness ? pushes[0] : undefined
  if (redeemScript && !isSame(toScriptHash(redeemScript), output.script)) return false
  const lock = redeemScript ?? output.script

  const [signature, pubkey] = isWitness ? witness : pushes
  if (!signature || !pubkey) return false
  const plainLock = lockOfKey(pubkey, rules)
  const ownLock = isWitness ? payments.p2wpkh({ pubkey }).output : plainLock
  if (!isSame(ownLock, lock) || signature.at(-1) !== rules.hashType) return false
  const hash = hashForSignature({ ...spending, isWitness }, plainLock, rules)
  return secp256k1.verify(signature.slice(0, -1), hash, pubkey, { prehash: false, format: 'der' })
}

/** Forks hash everything as Bitcoin does for segwit, with a number of their own. */
export function hashForSignature(
  { isWitness, ...spending }: Spending & { isWitness: boolean },
  lock: Uint8Array,
  { format, hashType, forkId }: ChainRules,
): Uint8Array {
  const { transaction, index, spent } = spending
  if (format) return format.hashForSignature(spending, hashType)
  const value = spent[index]?.value ?? 0n
  return isWitness || forkId !== undefined
    ? transaction.hashForWitnessV0(index, lock, value, hashType | ((forkId ?? 0) << 8))
    : transaction.hashForSignature(index, lock, hashType)
}

/** With the key of the output itself, and nothing but its signature. */
function isTaprootSigned({ transaction, index, spent }: Spending): boolean {
  const [signature = new Uint8Array(), ...rest] = transaction.ins[index]?.witness ?? []
  // The usual type is left out, or written as the same one that older scripts have.
  const hashType = signature.length === 64 ? Transaction.SIGHASH_DEFAULT : signature[64]
  const isUsual = signature.length === 64 || hashType === Transaction.SIGHASH_ALL
  if (hashType === undefined || !isUsual || rest.length > 0) return false
  const scripts = spent.map(output => output.script)
  const values = spent.map(output => output.value)
  const hash = transaction.hashForWitnessV1(index, scripts, values, hashType)
  return schnorr.verify(signature.slice(0, 64), hash, scripts[index]?.slice(2) ?? new Uint8Array())
}

function isTaproot(lock: Uint8Array): boolean {
  return lock.length === 34 && lock[0] === 0x51 && lock[1] === 32
}

function toScriptHash(redeemScript: Uint8Array): Uint8Array | undefined {
  return payments.p2sh({ hash: crypto.hash160(redeemScript) }).output
}

function isSame(one: Uint8Array | undefined, other: Uint8Array): boolean {
  return one !== undefined && Buffer.compare(one, other) === 0
}

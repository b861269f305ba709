import { schnorr } from '@noble/curves/secp256k1.js'
import { taprootTweakPrivKey } from '@scure/btc-signer/utils.js'
import { Transaction, type TxOutput } from 'bitcoinjs-lib'
import { WalletDerivationMode } from '#coins/bitcoin/address/wallet-derivation-mode.ts'
import { secp256k1Key } from '../../../../device/test-keys.ts'
import type { ChainRules } from '../../chain/chain-rules.ts'
import { hashForSignature } from '../../chain/owner-signature.ts'
import { getOwnScript } from '../own-keys.ts'
import { signDigest } from '../sign-digest.ts'

export type SignedInput = {
  transaction: Transaction
  index: number
  /** What all the inputs spend. */
  spent: TxOutput[]
  path: number[]
  mode: WalletDerivationMode
  hashType: number
}

/** The signature with its hash type, which Taproot leaves out where it is the usual one. */
export async function signInput(input: SignedInput, rules: ChainRules): Promise<Uint8Array> {
  if (input.mode === WalletDerivationMode.TAPROOT) return signTaproot(input)
  const { transaction, index, spent, path, mode, hashType } = input
  const keyLock = await getOwnScript(path, WalletDerivationMode.LEGACY, rules)
  const isWitness = mode !== WalletDerivationMode.LEGACY
  const digest = hashForSignature({ transaction, index, spent, isWitness }, keyLock, rules)
  return Uint8Array.of(...signDigest(digest, path).der, hashType)
}

function signTaproot(input: SignedInput): Uint8Array {
  const { transaction, index, spent, path, hashType } = input
  const scripts = spent.map(({ script }) => script)
  const values = spent.map(({ value }) => value)
  const digest = transaction.hashForWitnessV1(index, scripts, values, hashType)
  const key = taprootTweakPrivKey(secp256k1Key(path).privateKey)
  // Without the usual random part the sandbox signs the same thing the same way.
  const signature = schnorr.sign(digest, key, new Uint8Array(32))
  return hashType === Transaction.SIGHASH_DEFAULT
    ? signature
    : Uint8Array.of(...signature, hashType)
}

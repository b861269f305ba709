import { p2pkh, p2sh, p2tr, p2wpkh, Transaction } from '@scure/btc-signer'
import { Transaction as ParsedTransaction } from 'bitcoinjs-lib'
import { HARDENED } from '#core/derivation/derivation-path.ts'
import { secp256k1Key } from '../../../device/test-keys.ts'

const wallets = {
  44: (key: Uint8Array) => p2pkh(key),
  49: (key: Uint8Array) => p2sh(p2wpkh(key)),
  84: (key: Uint8Array) => p2wpkh(key),
  86: (key: Uint8Array) => p2tr(key.slice(1)),
}

export type Purpose = keyof typeof wallets

const FINGERPRINT = 0x73c5da0a
const payee = '1BpEi6DfDAUFd7GtittLSdBeYJvcoaVggu'

/** What the device should show of the payment below. */
export const expectedReview = [`0.0007 BTC to ${payee}`, 'Fees 0.00002 BTC'].map(line =>
  line.replace(' BTC', '\u00a0BTC'),
)

/**
 * For tests: a payment of 70,000 satoshis with change from two coins of the test seed, which another
 * library makes and can sign too.
 */
export function makeTestPayment(purpose: Purpose) {
  const accountPath = [purpose, 0, 0].map(level => level + HARDENED)
  const makeKey = (branch: number, index: number) => {
    const path = [...accountPath, branch, index]
    const { privateKey, node } = secp256k1Key(path)
    const publicKey = node.publicKey ?? new Uint8Array()
    const { script, redeemScript } = { redeemScript: undefined, ...wallets[purpose](publicKey) }
    const origin = { fingerprint: FINGERPRINT, path }
    const taprootOrigin = { hashes: [], der: origin }
    const derivation =
      purpose === 86
        ? { tapBip32Derivation: [pair(publicKey.slice(1), taprootOrigin)] }
        : { bip32Derivation: [pair(publicKey, origin)] }
    const keyLock = p2pkh(publicKey).script
    return { path, privateKey, publicKey, keyLock, script, redeemScript, derivation }
  }
  const keys = [makeKey(0, 3), makeKey(1, 7)]
  const change = makeKey(1, 8)
  const transaction = new Transaction({ lockTime: 800_000 })
  const coins = keys.map(({ script, redeemScript, derivation, ...key }, index) => {
    const source = new Transaction()
    source.addInput({ txid: `${index + 1}`.repeat(64), index })
    source.addOutput({ script: change.script, amount: 5_000n })
    source.addOutput({ script, amount: 50_000n })
    const bytes = source.unsignedTx
    const txid = ParsedTransaction.fromBuffer(bytes).getId()
    transaction.addInput({
      txid,
      index: 1,
      sequence: 0xfffffffd,
      ...(purpose !== 86 && { nonWitnessUtxo: bytes }),
      ...(purpose !== 44 && { witnessUtxo: { script, amount: 50_000n } }),
      ...(purpose === 86 && { tapInternalKey: key.publicKey.slice(1) }),
      ...(redeemScript && { redeemScript }),
      ...derivation,
    })
    return { ...key, source: bytes, script }
  })
  transaction.addOutputAddress(payee, 70_000n)
  transaction.addOutput({ script: change.script, amount: 28_000n, ...change.derivation })
  return { transaction, coins, changePath: change.path }
}

const pair = <First, Second>(first: First, second: Second): [First, Second] => [first, second]

/** The signature that the other library gives an input. */
export function signElsewhere(
  { transaction, coins }: ReturnType<typeof makeTestPayment>,
  index: number,
): Uint8Array | undefined {
  const copy = transaction.clone()
  copy.signIdx(coins[index]?.privateKey ?? new Uint8Array(), index, undefined, new Uint8Array(32))
  const { partialSig, tapKeySig } = copy.getInput(index)
  return tapKeySig ?? partialSig?.[0]?.[1]
}

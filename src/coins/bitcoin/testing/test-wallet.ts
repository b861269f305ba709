import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import type { HDKey } from '@scure/bip32'
import { p2wpkh, Transaction } from '@scure/btc-signer'
import { secp256k1Key } from '#sandbox/device/test-keys.ts'
import type { Chain } from '#sandbox/families/bitcoin/chain/chain.ts'

/** The keys of the first native segwit account of the test seed, for tests on the sandbox's chain. */
const { node } = secp256k1Key([84, 0, 0].map(level => level + 0x80000000))
export const testXpub = node.publicExtendedKey

const keys = new Map<string, HDKey>()

export function keyAt(branch: number, index: number): HDKey {
  const name = `${branch}/${index}`
  const key = keys.get(name) ?? node.deriveChild(branch).deriveChild(index)
  keys.set(name, key)
  return key
}

export function addressAt(branch: number, index: number): string {
  return p2wpkh(keyAt(branch, index).publicKey ?? new Uint8Array()).address ?? ''
}

/** An output that the account holds, with the place of its address. */
export type Coin = { id: string; output: number; amount: bigint; branch: number; index: number }

/** The account's coins in the eyes of the chain, on the first addresses of both branches. */
export function listCoins(chain: Chain, addressCount: number): Coin[] {
  const places = [0, 1].flatMap(branch =>
    Array.from({ length: addressCount }, (_, index) => ({ branch, index })),
  )
  return places.flatMap(place => {
    const script = chain.rules.codec.toOutputScript(addressAt(place.branch, place.index))
    return chain.listEntries(script).flatMap(({ id, transaction }) =>
      transaction.outs.flatMap(({ script: other, value }, output) => {
        const isOwn = bytesToHex(other) === bytesToHex(script) && !chain.findSpender(id, output)
        return isOwn ? [{ id, output, amount: value, ...place }] : []
      }),
    )
  })
}

type Payment = { address: string; amount: bigint }

/** Spends a coin whole: what the payments leave is the fee. Others may replace the transaction. */
export function signSpending(
  chain: Chain,
  { id, output, branch, index }: Coin,
  payments: Payment[],
): string {
  const transaction = new Transaction()
  const nonWitnessUtxo = hexToBytes(chain.findEntry(id)?.transaction.toHex() ?? '')
  transaction.addInput({ txid: id, index: output, sequence: 0, nonWitnessUtxo })
  for (const { address, amount } of payments) transaction.addOutputAddress(address, amount)
  transaction.sign(keyAt(branch, index).privateKey ?? new Uint8Array())
  transaction.finalize()
  return bytesToHex(transaction.extract())
}

export function spend(chain: Chain, coin: Coin, payments: Payment[]): string {
  return chain.broadcast(signSpending(chain, coin, payments))
}

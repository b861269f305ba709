import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { p2pkh, p2sh, p2tr, p2wpkh, Transaction } from '@scure/btc-signer'
import { beforeEach, expect, it } from 'vitest'
import { secp256k1Key } from '../../../device/test-keys.ts'
import { type Chain, createChain } from './chain.ts'
import { getChainRules } from './chain-rules.ts'

const { privateKey, node } = secp256k1Key([1])
const publicKey = node.publicKey ?? new Uint8Array()
const wallets = {
  legacy: p2pkh(publicKey),
  'wrapped segwit': p2sh(p2wpkh(publicKey)),
  segwit: p2wpkh(publicKey),
  taproot: p2tr(publicKey.slice(1)),
}
type Kind = keyof typeof wallets
const elsewhere = 'bc1qcr8te4kr609gcawutmrza0j4xv80jy8z306fyu'

let chain: Chain
beforeEach(() => {
  chain = createChain(getChainRules('bitcoin'))
})

const receive = (kind: Kind, amount = 100_000n) =>
  chain.pay([{ address: wallets[kind].address ?? '', amount }])

/** Signed by a library of its own. */
function send(kind: Kind, id: string, amount: bigint, sequence = 0xffffffff): string {
  const { script: _script, ...scripts } = { redeemScript: undefined, ...wallets[kind] }
  const transaction = new Transaction()
  const nonWitnessUtxo = hexToBytes(chain.findEntry(id)?.transaction.toHex() ?? '')
  transaction.addInput({ txid: id, index: 0, sequence, nonWitnessUtxo, ...scripts })
  transaction.addOutputAddress(elsewhere, amount)
  transaction.sign(privateKey)
  transaction.finalize()
  return bytesToHex(transaction.extract())
}

it.each(Object.keys(wallets) as Kind[])('takes a payment that the owner signed: %s', kind => {
  const id = receive(kind)
  const sent = chain.broadcast(send(kind, id, 90_000n))
  expect(chain.mine().entries.map(entry => entry.id)).toEqual([id, sent])
  expect(() => chain.broadcast(send(kind, id, 80_000n))).toThrow('missing or spent')
})

const littleEndian = (amount: bigint) => {
  const bytes = Buffer.alloc(8)
  bytes.writeBigInt64LE(amount)
  return bytes.toString('hex')
}
const blot = (hex: string) => hex.replace(/(024[78])30/, '$1ff')
const raise = (hex: string) => hex.replace(littleEndian(90_000n), littleEndian(95_000n))

it.each([
  ['another amount than the signed one', 90_000n, raise, 'not signed'],
  ['other bytes for a signature', 90_000n, blot, 'not signed'],
  ['half of its bytes', 90_000n, (hex: string) => hex.slice(0, hex.length / 2), 'no transaction'],
  ['no fee', 100_000n, undefined, 'too low'],
  ['dust', 293n, undefined, 'dust'],
])('refuses a payment with %s', (_what, amount, change, reason) => {
  const hex = send('segwit', receive('segwit'), amount)
  expect(() => chain.broadcast(change?.(hex) ?? hex)).toThrow(reason)
})

it('replaces a payment that allows it, for more than the old fee and the new way', () => {
  const id = receive('segwit')
  const first = chain.broadcast(send('segwit', id, 99_000n, 0))
  expect(() => chain.broadcast(send('segwit', id, 98_950n, 0))).toThrow('a replacement has to pay')
  const last = chain.broadcast(send('segwit', id, 98_800n))
  expect(chain.listWaiting().map(entry => entry.id)).toEqual([id, last])
  expect(chain.findEntry(first)).toBeUndefined()
  expect(() => chain.broadcast(send('segwit', id, 90_000n))).toThrow('cannot be replaced')
})

it('puts transactions back when their blocks leave the chain, but for new coins', () => {
  const address = wallets.segwit.address ?? ''
  const payment = receive('segwit')
  const { hash, height, entries } = chain.mine({ reward: { address, amount: 5_000_000_000n } })
  const [reward = ''] = entries.map(entry => entry.id)
  chain.broadcast(send('segwit', reward, 1_000_000n))

  chain.dropBlocks(1)
  expect(chain.listWaiting().map(entry => entry.id)).toEqual([payment])
  expect(chain.findEntry(reward)).toBeUndefined()
  expect(chain.mine()).toMatchObject({ height, entries: [{ id: payment }] })
  expect(chain.getLatestBlock().hash).not.toBe(hash)
})

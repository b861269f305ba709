import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { p2ms, p2sh, p2wsh, Transaction as SourceTransaction } from '@scure/btc-signer'
import { Transaction } from 'bitcoinjs-lib'
import { expect, test } from 'vitest'
import { openApp } from '#sandbox/device/opened-app.ts'
import { secp256k1Key } from '#sandbox/device/test-keys.ts'
import { apps } from '#sandbox/families/bitcoin/app/apps.ts'
import { splitTransaction } from '../../bytes/split-transaction.ts'
import { signP2SHTransaction } from './sign-p2sh-transaction.ts'

const paths = ["48'/0'/0'/1'/0/0", "48'/0'/0'/1'/0/1"]
const publicKeys = [0, 1].map(index => {
  const levels = [48, 0, 0, 1].map(level => level + 2 ** 31)
  return secp256k1Key([...levels, 0, index]).node.publicKey ?? new Uint8Array()
})
const redeemScript = p2ms(2, publicKeys).script

test.each([true, false])('signs its part of what needs several keys, segwit: %s', async segwit => {
  const { transport } = await openApp(apps, 'Bitcoin@2.0.9')
  const source = new SourceTransaction()
  source.addInput({ txid: '11'.repeat(32), index: 0 })
  const { script } = (segwit ? p2wsh : p2sh)(p2ms(2, publicKeys))
  for (const amount of [20_000n, 30_000n]) source.addOutput({ script, amount })

  const record = splitTransaction(bytesToHex(source.unsignedTx))
  const redeemScriptHex = bytesToHex(redeemScript)
  const output = `e803000000000000160014${'22'.repeat(20)}`
  const signatures = await signP2SHTransaction(transport, {
    inputs: [
      [record, 0, redeemScriptHex],
      [record, 1, redeemScriptHex, 5],
    ],
    associatedKeysets: paths,
    outputScriptHex: `01${output}`,
    transactionVersion: 2,
    segwit,
  })

  const hash = hexToBytes(source.id).reverse()
  const signed = new Transaction()
  signed.version = 2
  signed.addInput(hash, 0)
  signed.addInput(hash, 1, 5)
  signed.addOutput(hexToBytes(output.slice(18)), 1_000n)
  for (const [index, value] of [20_000n, 30_000n].entries()) {
    const digest = segwit
      ? signed.hashForWitnessV0(index, redeemScript, value, 1)
      : signed.hashForSignature(index, redeemScript, 1)
    const der = hexToBytes(signatures[index] ?? '').slice(0, segwit ? -1 : undefined)
    const publicKey = publicKeys[index] ?? new Uint8Array()
    expect(secp256k1.verify(der, digest, publicKey, { prehash: false, format: 'der' })).toBe(true)
  }
})

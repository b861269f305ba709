import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { schnorr } from '@noble/curves/secp256k1.js'
import { hexToBytes } from '@noble/hashes/utils.js'
import {
  addressFromScriptPublicKey as addressFromScript,
  calculateStorageMass,
  calculateTransactionMass,
  createInputSignature,
  initSync,
  PrivateKey,
  payToAddressScript,
  payToScriptHashScript,
  Transaction,
} from '@onekeyfe/kaspa-wasm/kaspa.js'
import { beforeAll, expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { hashForSignature } from '#sandbox/families/kaspa/signature-hash.ts'
import { addressFromScriptPublicKey, isLongRecipient, scriptPublicKeyOf } from '../address.ts'
import { toSubmissionForm } from '../device-transaction.ts'
import { computeStorageMass, estimateKaspaMass } from './mass.ts'
import { getTransactionId } from './transaction-id.ts'

// Against the chain's own library, which is too large for the wallet itself.

const secret = '11'.repeat(32)

beforeAll(async () => {
  const path = createRequire(import.meta.url).resolve('@onekeyfe/kaspa-wasm/kaspa.js')
  initSync({ module: await readFile(path.replace('kaspa.js', 'kaspa_bg.wasm.bin')) })
})

/** Of a key for either kind of signature, and of a script. */
function listAddresses(): string[] {
  const payee = new PrivateKey('22'.repeat(32))
  const addresses = [
    payee.toAddress('mainnet'),
    payee.toAddressECDSA('mainnet'),
    addressFromScript(payToScriptHashScript('51'), 'mainnet'),
  ]
  return addresses.map(address => `${address?.toString()}`)
}

test('addresses of all kinds lead to their scripts and back', () => {
  for (const address of listAddresses()) {
    const script = scriptPublicKeyOf(address)
    expect(script).toBe(payToAddressScript(address).script)
    expect(addressFromScriptPublicKey(script)).toBe(address)
  }
})

test.each([
  [[3_000_000_000], [2_000_000_000, 30_000_000]],
  [
    [100_000_000, 200_000_000],
    [250_000_000, 30_000_000],
  ],
  [
    [100_000_000, 200_000_000, 700_000_001],
    [950_000_000, 20_000_000],
  ],
  [[30_000_000, 40_000_000, 50_000_000], [110_000_000]],
])('storage mass of %j to %j', (inputs, outputs) => {
  const toNumbers = (amounts: number[]) => amounts.map(amount => new BigNumber(amount))
  const expected = Number(calculateStorageMass('mainnet', inputs, outputs))
  expect(computeStorageMass(toNumbers(inputs), toNumbers(outputs))).toBe(expected)
})

test('mass, id and signature hash of a payment to each kind of address', () => {
  const owner = scriptPublicKeyOf(new PrivateKey(secret).toAddress('mainnet').toString())
  const coins = [0, 7].map(index => ({ transactionId: 'ab'.repeat(32), index }))
  const spent = { amount: 2_000_000_000n, script: owner }
  for (const recipient of listAddresses()) {
    const outputs = [
      { value: 3_000_000_000, scriptPublicKey: scriptPublicKeyOf(recipient) },
      { value: 900_000_000, scriptPublicKey: owner },
    ]
    const transaction = new Transaction({
      version: 0,
      inputs: coins.map(outpoint => ({
        previousOutpoint: outpoint,
        signatureScript: '',
        sequence: 0n,
        sigOpCount: 1,
        utxo: {
          outpoint,
          amount: spent.amount,
          scriptPublicKey: { version: 0, script: owner },
          blockDaaScore: 1n,
          isCoinbase: false,
          // The library takes this plain form, its types do not.
        } as never,
      })),
      outputs: outputs.map(({ value, scriptPublicKey }) => ({
        value: BigInt(value),
        scriptPublicKey: { version: 0, script: scriptPublicKey },
      })),
      lockTime: 0n,
      gas: 0n,
      subnetworkId: '00'.repeat(20),
      payload: '',
    })
    const mass = estimateKaspaMass(2, true, isLongRecipient(recipient))
    expect(mass).toBe(Number(calculateTransactionMass('mainnet', transaction)))

    const signatures = coins.map((_, index) =>
      // One byte before it tells its length, one behind it what is signed.
      createInputSignature(transaction, index, new PrivateKey(secret)).slice(2, -2),
    )
    const form = toSubmissionForm({
      version: 0,
      inputs: coins.map(({ transactionId, index }, position) => ({
        prevTxId: transactionId,
        outpointIndex: index,
        value: Number(spent.amount),
        addressType: 0,
        addressIndex: 0,
        address: '',
        signature: signatures[position] as string,
      })),
      outputs,
    })
    expect(getTransactionId(form)).toBe(transaction.id)
    // As others send it, with a message.
    transaction.payload = 'cafe'
    const withPayload = { transaction: { ...form.transaction, payload: 'cafe' } }
    expect(getTransactionId(withPayload)).toBe(transaction.finalize().toString())

    const chainOutputs = outputs.map(({ value, scriptPublicKey }) => ({
      amount: BigInt(value),
      script: scriptPublicKey,
    }))
    for (const [index, signature] of signatures.entries()) {
      const hash = hashForSignature({ inputs: coins, outputs: chainOutputs }, index, spent)
      const publicKey = hexToBytes(owner.slice(2, -2))
      expect(schnorr.verify(hexToBytes(signature), hash, publicKey)).toBe(true)
    }
  }
})

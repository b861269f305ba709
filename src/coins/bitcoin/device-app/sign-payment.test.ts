import { bytesToHex } from '@noble/hashes/utils.js'
import { Transaction } from 'bitcoinjs-lib'
import { expect, test } from 'vitest'
import { openApp } from '#sandbox/device/opened-app.ts'
import { apps } from '#sandbox/families/bitcoin/app/apps.ts'
import { makeTestPayment, type Purpose } from '#sandbox/families/bitcoin/app/test-payment.ts'
import { getChainRules } from '#sandbox/families/bitcoin/chain/chain-rules.ts'
import { isSignedByOwner } from '#sandbox/families/bitcoin/chain/owner-signature.ts'
import { WalletDerivationMode } from '../address/wallet-derivation-mode.ts'
import { estimateTxVsize } from '../build/transaction-size.ts'
import { createBitcoinDeviceApp } from './create-device-app.ts'
import type { PaymentArguments } from './payment-arguments.ts'

const variants: Record<Purpose, Partial<PaymentArguments>> = {
  44: {},
  49: { segwit: true },
  84: { segwit: true, additionals: ['bech32'] },
  86: { segwit: true, additionals: ['bech32m'] },
}

const toText = (path: number[]) =>
  path.map(level => (level < 2 ** 31 ? level : `${level - 2 ** 31}'`)).join('/')

async function preparePayment(name: string, currency: string, purpose: Purpose) {
  const { transport, shown } = await openApp(apps, name)
  const app = createBitcoinDeviceApp({ transport, currency })
  const { transaction, coins, changePath } = makeTestPayment(purpose)
  const unsigned = bytesToHex(transaction.unsignedTx)
  const payment: PaymentArguments = {
    ...variants[purpose],
    inputs: coins.map(({ source }) => {
      const record = app.splitTransaction(bytesToHex(source), true)
      return [record, 1, undefined, 0xfffffffd]
    }),
    associatedKeysets: coins.map(({ path }) => toText(path)),
    outputScriptHex: bytesToHex(app.serializeTransactionOutputs(app.splitTransaction(unsigned))),
    changePath: toText(changePath),
    lockTime: 800_000,
    sigHashType: getChainRules(currency).hashType,
  }
  const spent = coins.map(({ script }) => ({ script, value: 50_000n }))
  return { app, payment, unsigned: Transaction.fromHex(unsigned), spent, shown }
}

test.each([
  ['Bitcoin', 'bitcoin', 44],
  ['Bitcoin', 'bitcoin', 49],
  ['Bitcoin', 'bitcoin', 84],
  ['Bitcoin', 'bitcoin', 86],
  ['Bitcoin@2.0.9', 'bitcoin', 44],
  ['Bitcoin@2.0.9', 'bitcoin', 49],
  ['Bitcoin@2.0.9', 'bitcoin', 84],
  // Takes the wallet's word for the amounts.
  ['Bitcoin@1.3.9', 'bitcoin', 84],
  ['Litecoin', 'litecoin', 49],
  ['Dogecoin', 'dogecoin', 44],
  ['Bitcoin Cash', 'bitcoin_cash', 44],
  ['Bitcoin Gold', 'bitcoin_gold', 49],
] as const)('%s signs a payment of %s from an account of %i', async (name, currency, purpose) => {
  const { app, payment, unsigned, spent, shown } = await preparePayment(name, currency, purpose)
  const transaction = Transaction.fromHex(await app.createPaymentTransaction(payment))
  for (const index of spent.keys()) {
    const spending = { transaction, index, spent }
    expect(isSignedByOwner(spending, getChainRules(currency))).toBe(true)
  }
  expect(transaction.outs).toEqual(unsigned.outs)
  expect(transaction.locktime).toBe(unsigned.locktime)
  const listCoins = ({ ins }: Transaction) =>
    ins.map(({ hash, index, sequence }) => ({ hash, index, sequence }))
  expect(listCoins(transaction)).toEqual(listCoins(unsigned))
  // The change is no payment.
  expect(shown.filter(line => line.includes(' to '))).toHaveLength(1)
})

/** The signature is another library's for the same transaction (ZIP 243). */
test('Komodo signs a payment in the form that its chain has from Zcash', async () => {
  const { app, payment } = await preparePayment('Komodo', 'komodo', 44)
  const signed = await app.createPaymentTransaction({
    ...payment,
    expiryHeight: new Uint8Array(4),
    additionals: ['komodo'],
  })
  const { inputs, outputs = [], extraData } = app.splitTransaction(signed, true, true)
  expect(bytesToHex(inputs[0]?.script ?? new Uint8Array())).toContain(
    '3044022041f7ff55d60bc0ed4d81f9f3fc15d94477b0812cb51c13de65026eb9b4bcd231' +
      '0220700759962700840755edafd2b27e42f650d99ea099e6ea36f42f89aa023f715001',
  )
  expect(extraData).toEqual(new Uint8Array(11))
  // Its fee was reckoned from this size.
  const account = { currencyId: 'komodo', derivationMode: WalletDerivationMode.LEGACY }
  const size = estimateTxVsize(account, inputs.length, outputs)
  expect(signed.length / 2).toBeLessThanOrEqual(size)
})

test.each(['Bitcoin', 'Bitcoin@2.0.9'])('%s tells how far it is', async name => {
  const { app, payment } = await preparePayment(name, 'bitcoin', 84)
  const events: unknown[] = []
  await app.createPaymentTransaction({
    ...payment,
    onDeviceStreaming: ({ progress }) => events.push(progress),
    onDeviceSignatureRequested: () => events.push('requested'),
    onDeviceSignatureGranted: () => events.push('granted'),
  })
  expect(events).toEqual([0.25, 0.5, 'requested', 'granted', 0.75, 1])
})

test('a payment whose change would leave the account is not signed', async () => {
  const { app, payment, shown } = await preparePayment('Bitcoin', 'bitcoin', 84)
  const inOtherAccount = { ...payment, changePath: "84'/0'/1'/1/8" }
  await expect(app.createPaymentTransaction(inOtherAccount)).rejects.toThrow(
    "Path 84'/0'/1'/1/8 not in account 84'/0'/0'",
  )
  const toOtherKey = { ...payment, changePath: "84'/0'/0'/1/9" }
  await expect(app.createPaymentTransaction(toOtherKey)).rejects.toThrow(
    'Change script not found among outputs!',
  )
  expect(shown).toEqual([])
})

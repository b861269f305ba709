import { bytesToHex } from '@noble/hashes/utils.js'
import { Transaction } from 'bitcoinjs-lib'
import { expect, test } from 'vitest'
import { openApp } from '#sandbox/device/opened-app.ts'
import { apps } from '#sandbox/families/bitcoin/app/apps.ts'
import {
  expectedReview,
  makeTestPayment,
  type Purpose,
} from '#sandbox/families/bitcoin/app/test-payment.ts'
import { getChainRules } from '#sandbox/families/bitcoin/chain/chain-rules.ts'
import { isSignedByOwner } from '#sandbox/families/bitcoin/chain/owner-signature.ts'
import { splitTransaction } from '../bytes/split-transaction.ts'
import { createBitcoinDeviceApp } from './create-device-app.ts'
import type { PaymentArguments, SigningProgress } from './payment-arguments.ts'

const variants: Record<Purpose, Pick<PaymentArguments, 'segwit' | 'additionals'>> = {
  44: {},
  49: { segwit: true },
  84: { segwit: true, additionals: ['bech32'] },
  86: { segwit: true, additionals: ['bech32m'] },
}

const toText = (path: number[]) =>
  path.map(level => (level < 2 ** 31 ? level : `${level - 2 ** 31}'`)).join('/')

function preparePayment(purpose: Purpose) {
  const { transaction, coins, changePath } = makeTestPayment(purpose)
  const unsigned = Transaction.fromBuffer(transaction.unsignedTx)
  const [change] = unsigned.outs.slice(-1)
  const payment: PaymentArguments = {
    ...variants[purpose],
    inputs: coins.map(({ source }) => [
      splitTransaction(bytesToHex(source), true),
      1,
      undefined,
      0xfffffffd,
    ]),
    associatedKeysets: coins.map(({ path }) => toText(path)),
    outputScriptHex: bytesToHex(transaction.unsignedTx.slice(-4 - 1)),
    changePath: toText(changePath),
    lockTime: 800_000,
    sigHashType: 1,
  }
  return { payment, unsigned, change }
}

test('x', () => {
  expect(preparePayment).toBeTruthy()
})

import { expect, test } from 'vitest'
import { makeTestPayment, type Purpose } from '#sandbox/families/bitcoin/app/test-payment.ts'
import { WalletDerivationMode } from '../address/wallet-derivation-mode.ts'
import { estimateTxVsize } from './transaction-size.ts'

test.each<[WalletDerivationMode, Purpose]>([
  [WalletDerivationMode.LEGACY, 44],
  [WalletDerivationMode.SEGWIT, 49],
  [WalletDerivationMode.NATIVE_SEGWIT, 84],
  [WalletDerivationMode.TAPROOT, 86],
])('a %s payment is as large as foreseen', (derivationMode, purpose) => {
  const { transaction, coins } = makeTestPayment(purpose)
  for (const { privateKey } of coins) transaction.sign(privateKey)
  transaction.finalize()
  const outputs = [0, 1].map(index => ({
    script: transaction.getOutput(index).script ?? new Uint8Array(),
  }))
  const account = { currencyId: 'bitcoin', derivationMode }
  const estimate = Math.ceil(estimateTxVsize(account, coins.length, outputs))
  expect(estimate).toBeGreaterThanOrEqual(transaction.vsize)
  // A signature may turn out a byte shorter than the longest one.
  expect(estimate - transaction.vsize).toBeLessThanOrEqual(coins.length)
})

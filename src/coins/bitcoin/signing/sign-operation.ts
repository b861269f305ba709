import { BigNumber } from '#core/amounts/big-number.ts'
import { requireReviewedFee } from '#core/bridge-builders/reviewed-amounts.ts'
import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { ReviewedPaymentChanged } from '#core/errors/coin-errors.ts'
import { log } from '#core/log/log.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { SignOperationEvent } from '#core/model/sign-events.ts'
import type { ReviewedAmounts } from '#core/model/transaction.ts'
import type { BitcoinAccount } from '../account.ts'
import { buildAccountTx } from '../bridge/build-account-transaction.ts'
import type { BuiltTransaction } from '../build/built-transaction.ts'
import type { BitcoinTransaction } from '../transaction.ts'
import { toTransactionRaw } from '../transaction-raw.ts'
import { makePaymentArguments } from './payment-arguments.ts'
import { describePendingOperation, toSignedTransaction } from './pending-operation.ts'
import { type BitcoinSignerContext, signOnDevice } from './sign-on-device.ts'

export function createSignOperation(
  signerContext: BitcoinSignerContext,
): AccountBridge<BitcoinTransaction, BitcoinAccount>['signOperation'] {
  return ({ account, transaction, deviceId, reviewed }) =>
    streamJob<SignOperationEvent>(async (emit, signal) => {
      log('hw', `signTransaction ${account.currency.id} for account ${account.id}`)
      const built = await buildAccountTx(account, transaction)
      requireReviewed(built, transaction, reviewed)
      const payment = makePaymentArguments(account, built)
      // Without the source transactions, which are long.
      log('hw', 'createPaymentTransaction', { ...payment, inputs: payment.inputs.length })
      const signing = { account, deviceId, emit, signal }
      const signature = await signOnDevice(signerContext, signing, (app, callbacks) =>
        app.createPaymentTransaction({ ...payment, ...callbacks }),
      )
      const operation = {
        ...describePendingOperation(account, toSignedTransaction(built)),
        transactionRaw: toTransactionRaw(transaction),
      }
      emit({ type: 'signed', signedOperation: { operation, signature } })
    })
}

/** Since the review, a sync may have changed what "everything" is, and which coins can pay. */
function requireReviewed(
  { fee, outputs }: BuiltTransaction,
  { useAllAmount }: BitcoinTransaction,
  reviewed?: ReviewedAmounts,
): void {
  requireReviewedFee(fee, reviewed)
  if (!reviewed || !useAllAmount) return
  const amount = BigNumber.sum(...outputs.map(({ value }) => value))
  if (!amount.eq(reviewed.amount)) throw new ReviewedPaymentChanged()
}

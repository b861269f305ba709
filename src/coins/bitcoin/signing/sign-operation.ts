import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { log } from '#core/log/log.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { SignOperationEvent } from '#core/model/sign-events.ts'
import type { BitcoinAccount } from '../account.ts'
import { buildAccountTx } from '../bridge/build-account-transaction.ts'
import type { BitcoinTransaction } from '../transaction.ts'
import { toTransactionRaw } from '../transaction-raw.ts'
import { makePaymentArguments } from './payment-arguments.ts'
import { describePendingOperation, toSignedTransaction } from './pending-operation.ts'
import { type BitcoinSignerContext, signOnDevice } from './sign-on-device.ts'

export function createSignOperation(
  signerContext: BitcoinSignerContext,
): AccountBridge<BitcoinTransaction, BitcoinAccount>['signOperation'] {
  return ({ account, transaction, deviceId }) =>
    streamJob<SignOperationEvent>(async (emit, signal) => {
      log('hw', `signTransaction ${account.currency.id} for account ${account.id}`)
      const built = await buildAccountTx(account, transaction)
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

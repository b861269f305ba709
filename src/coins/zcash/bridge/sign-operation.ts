import { ByteWriter } from '#coins/bitcoin/bytes/byte-writer.ts'
import type { SigningCallbacks } from '#coins/bitcoin/device-app/payment-arguments.ts'
import { getExplorer } from '#coins/bitcoin/node/currency-explorer.ts'
import { makePaymentArguments } from '#coins/bitcoin/signing/payment-arguments.ts'
import {
  describePendingOperation,
  toSignedTransaction,
} from '#coins/bitcoin/signing/pending-operation.ts'
import { reportSigning } from '#coins/bitcoin/signing/sign-on-device.ts'
import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { log } from '#core/log/log.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { SignedOperation, SignOperationEvent } from '#core/model/sign-events.ts'
import type { ZcashAccount } from '../account.ts'
import { type ZcashSigner, zcashSignerContext } from '../device-app/zcash-app.ts'
import type { ZcashTransaction } from '../transaction.ts'
import { toTransactionRaw } from '../transaction-raw.ts'
import { isShieldedTransaction } from '../transfer-type.ts'
import { buildPreparedTransparentTransaction } from './build-prepared-transaction.ts'
import { signShielded } from './sign-shielded.ts'

export type OnDevice = <Result>(
  sign: (app: ZcashSigner, callbacks: SigningCallbacks) => Promise<Result>,
) => Promise<Result>

export const signOperation: AccountBridge<ZcashTransaction, ZcashAccount>['signOperation'] = ({
  account,
  transaction,
  deviceId,
}) =>
  streamJob<SignOperationEvent>(async (emit, signal) => {
    log('hw', `signTransaction ${account.currency.id} for account ${account.id}`)
    const callbacks = reportSigning(emit)
    const onDevice: OnDevice = async sign => {
      signal.throwIfAborted()
      const job = (app: ZcashSigner) => sign(app, callbacks)
      return zcashSignerContext(deviceId, job, account.currency, signal)
    }
    const sign = isShieldedTransaction(transaction) ? signShielded : signTransparent
    const { operation, ...signed } = await sign(account, transaction, onDevice)
    const transactionRaw = toTransactionRaw(transaction)
    emit({
      type: 'signed',
      signedOperation: { ...signed, operation: { ...operation, transactionRaw } },
    })
  })

/** Blocks: about an hour, after which a payment that no miner took can be made anew. */
const LIFETIME = 48

async function signTransparent(
  account: ZcashAccount,
  transaction: ZcashTransaction,
  onDevice: OnDevice,
): Promise<SignedOperation> {
  const explorer = getExplorer(account.currency.id)
  const [built, { height }] = await Promise.all([
    buildPreparedTransparentTransaction(account, transaction, explorer),
    // The account's own height may be hours old, and the payment would have expired by now.
    explorer.getLatestBlock(),
  ])
  const validUntilHeight = height + LIFETIME
  const payment = {
    ...makePaymentArguments(account, built),
    sources: built.inputs.map(({ txHex }) => txHex),
    // Signatures only hold for the rules of the block that they get into.
    blockHeight: height + 1,
    expiryHeight: new ByteWriter().writeUInt32(validUntilHeight).buffer(),
  }
  const signature = await onDevice((app, callbacks) =>
    app.signTransaction({ ...payment, ...callbacks }),
  )
  const operation = describePendingOperation(account, toSignedTransaction(built))
  return { signature, operation: { ...operation, validUntilHeight } }
}

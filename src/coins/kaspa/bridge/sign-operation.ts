import { BigNumber } from '#core/amounts/big-number.ts'
import { keepReviewedAmount, requireReviewedFee } from '#core/bridge-builders/reviewed-amounts.ts'
import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { HARDENED } from '#core/derivation/derivation-path.ts'
import { FeeNotLoaded, ReviewedPaymentChanged } from '#core/errors/coin-errors.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SignOperationEvent } from '#core/model/sign-events.ts'
import type { ReviewedAmounts } from '#core/model/transaction.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import type { KaspaAccount } from '../account.ts'
import { addressFromScriptPublicKey, isLongRecipient } from '../address.ts'
import {
  type KaspaDeviceTransaction,
  toPlainNumber,
  toSubmissionForm,
} from '../device-transaction.ts'
import { kaspaSigner } from '../signer.ts'
import { checkAmounts, rememberSignedAmounts } from '../transaction/check-amounts.ts'
import { makeOutputs } from '../transaction/craft-transaction.ts'
import { getMaxSpendable, selectKaspaUtxos } from '../transaction/select-utxos.ts'
import { getFeeRate, type KaspaTransaction } from '../transaction.ts'
import { getSpendableUtxos, type PendingExtra, toOutputKey } from './spendable-utxos.ts'

export const signOperation: AccountBridge<KaspaTransaction, KaspaAccount>['signOperation'] = ({
  account,
  transaction,
  deviceId,
  reviewed,
}) =>
  streamJob<SignOperationEvent>(async (emit, signal) => {
    emit({ type: 'device-signature-requested' })
    const built = await buildDeviceTransaction(account, transaction, reviewed)
    await kaspaSigner.context(
      deviceId,
      signer => signer.signTransaction(built),
      account.currency,
      signal,
    )
    rememberSignedAmounts(built.inputs)
    emit({ type: 'device-signature-granted' })
    const signature = JSON.stringify(toSubmissionForm(built))
    const operation = describeOperation(account.id, built)
    emit({ type: 'signed', signedOperation: { operation, signature } })
  })

export async function buildDeviceTransaction(
  account: KaspaAccount,
  transaction: KaspaTransaction,
  reviewed?: ReviewedAmounts,
): Promise<KaspaDeviceTransaction> {
  const { utxos, accountAddresses } = await getSpendableUtxos(account)
  const { recipient, useAllAmount } = transaction
  const feeRate = getFeeRate(transaction)
  if (!feeRate) throw new FeeNotLoaded()
  const isLong = isLongRecipient(recipient)
  const most = getMaxSpendable(utxos, isLong, feeRate)
  const amount = useAllAmount ? keepReviewedAmount(most, reviewed) : transaction.amount
  if (reviewed && amount.gt(most)) throw new ReviewedPaymentChanged()
  const selection = selectKaspaUtxos(utxos, isLong, amount, feeRate)
  requireReviewedFee(selection.fee, reviewed)
  const { address: changeAddress, type, index } = accountAddresses.nextChangeAddress
  const inputs = selection.utxos.map(utxo => ({
    value: toPlainNumber(utxo.utxoEntry.amount),
    prevTxId: utxo.outpoint.transactionId,
    outpointIndex: utxo.outpoint.index,
    addressType: utxo.accountType,
    addressIndex: utxo.accountIndex,
    address: utxo.address,
  }))
  await checkAmounts(inputs, account.signedAmounts)
  return {
    version: 0,
    inputs,
    outputs: makeOutputs({ amount, recipient, change: selection.changeAmount, changeAddress }),
    changeAddressType: type,
    changeAddressIndex: index,
    account: HARDENED + account.index,
    fee: toPlainNumber(selection.fee),
  }
}

export function describeOperation(
  accountId: string,
  { inputs, outputs, fee }: KaspaDeviceTransaction,
): Operation {
  const extra: PendingExtra = {
    inputs: inputs.map(({ prevTxId, outpointIndex }) => toOutputKey(prevTxId, outpointIndex)),
  }
  return {
    id: encodeOperationId(accountId, '', 'OUT'),
    hash: '',
    type: 'OUT',
    value: new BigNumber(outputs[0]?.value ?? 0).plus(fee),
    fee: new BigNumber(fee),
    senders: inputs.map(({ address }) => address),
    // The change comes behind it, and goes to another address each time.
    recipients: outputs
      .slice(0, 1)
      .map(({ scriptPublicKey }) => addressFromScriptPublicKey(scriptPublicKey)),
    blockHash: null,
    blockHeight: null,
    accountId,
    date: new Date(),
    extra,
  }
}

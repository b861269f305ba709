import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { Account } from '#core/model/account.ts'
import type { AssetAmount } from '#core/model/energy-rent.ts'
import type { Operation } from '#core/model/operation.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import { findFeeTokenAccount } from '../quote/fee-asset.ts'

export type PaidRent = { rentPayment: AssetAmount; payerAddress: string; paymentTxId: string }

/** The account with the payment among its pending operations, so that nobody spends the money again. */
export function withRentPayment(account: Account, rent: PaidRent): Account {
  const { rentPayment, payerAddress, paymentTxId } = rent
  const payer = findFeeTokenAccount(account, rentPayment.asset)
  if (!payer) return account
  const operation: Operation = {
    id: encodeOperationId(payer.id, paymentTxId, 'OUT'),
    hash: paymentTxId,
    type: 'OUT',
    accountId: payer.id,
    date: new Date(),
    value: toBigNumber(rentPayment.amount),
    fee: new BigNumber(0),
    senders: [payerAddress],
    recipients: [],
    blockHeight: null,
    blockHash: null,
    extra: {},
  }
  return addPendingOperation(account, operation)
}

import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'

/** What every device app shows before it signs; a family adds its own rows. */
export function amountAndFeesFields({
  status: { amount, estimatedFees },
}: {
  status: Pick<TransactionStatus, 'amount' | 'estimatedFees'>
}): DeviceTransactionField[] {
  const fields: DeviceTransactionField[] = []
  if (!amount.isZero()) fields.push({ type: 'amount', label: 'Amount' })
  if (!estimatedFees.isZero()) fields.push({ type: 'fees', label: 'Fees' })
  return fields
}

// For families without rows of their own.

const amountField: DeviceTransactionField = { type: 'amount', label: 'Amount' }
const feesField: DeviceTransactionField = { type: 'fees', label: 'Fees' }

export const alwaysAmountAndFeesFields: DeviceReview = () => [amountField, feesField]

/** For apps that name the account in all that is no plain payment. */
export const amountFromAddressFields: DeviceReview = o => {
  const { freshAddress: address } = getMainAccount(o.account, o.parentAccount)
  return [
    ...(o.status.amount.isZero() ? [] : [amountField]),
    ...(o.transaction.mode === 'send'
      ? []
      : [{ type: 'address', label: 'From Address', address } as const]),
  ]
}

/** For apps that say "everything" in place of an amount. */
export const methodTransferFields: DeviceReview = ({ transaction: { useAllAmount }, status }) => [
  { type: 'text', label: 'Method', value: useAllAmount ? 'Transfer All' : 'Transfer' },
  ...(useAllAmount ? [] : [amountField]),
  ...(status.estimatedFees.isZero() ? [] : [feesField]),
]

import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'

const amountField: DeviceTransactionField = { type: 'amount', label: 'Amount' }
const feesField: DeviceTransactionField = { type: 'fees', label: 'Fees' }

export const textField = (label: string, value: string): DeviceTransactionField => ({
  type: 'text',
  label,
  value,
})

/** What every device app shows before it signs; a family adds its own rows. */
export function amountAndFeesFields({
  status: { amount, estimatedFees },
}: {
  status: Pick<TransactionStatus, 'amount' | 'estimatedFees'>
}): DeviceTransactionField[] {
  return [...(amount.isZero() ? [] : [amountField]), ...(estimatedFees.isZero() ? [] : [feesField])]
}

// For families without rows of their own.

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
  textField('Method', useAllAmount ? 'Transfer All' : 'Transfer'),
  ...(useAllAmount ? [] : [amountField]),
  ...(status.estimatedFees.isZero() ? [] : [feesField]),
]

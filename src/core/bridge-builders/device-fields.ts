import type { DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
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

import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import type { ConcordiumTransaction } from '../transaction.ts'

export const getConcordiumDeviceFields: DeviceReview = ({ status, ...o }) => {
  const { memo }: ConcordiumTransaction = o.transaction
  return [
    ...(status.amount.isZero() ? [] : [{ type: 'amount', label: 'Amount' } as const]),
    ...(memo ? [{ type: 'text', label: 'Memo', value: memo } as const] : []),
    ...(status.estimatedFees.isZero() ? [] : [{ type: 'fees', label: 'Fees' } as const]),
  ]
}

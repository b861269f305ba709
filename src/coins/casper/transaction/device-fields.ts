import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import type { CasperTransaction } from '../transaction.ts'

export const casperDeviceReviewFields: DeviceReview = ({ transaction }) => {
  const { memo }: CasperTransaction = transaction
  return [
    { type: 'text', label: 'Type', value: 'Token transfer' },
    { type: 'text', label: 'Chain ID', value: 'casper' },
    { type: 'fees', label: 'Fee' },
    { type: 'amount', label: 'Amount' },
    ...(memo ? [{ type: 'text', label: 'Transfer ID', value: memo } as const] : []),
  ]
}

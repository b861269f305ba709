import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { StellarTransaction } from '../transaction.ts'

const text = (label: string, value: string): DeviceTransactionField => ({
  type: 'text',
  label,
  value,
})

export const getStellarDeviceFields: DeviceReview = ({ account, status, ...o }) => {
  const { assetReference, assetOwner, memoValue }: StellarTransaction = o.transaction
  const token = account.type === 'TokenAccount' ? account.token : undefined
  const code = token?.tokenIdentifier ?? assetReference
  const issuer = token?.contractAddress ?? assetOwner
  return [
    text('Network', 'Public'),
    ...(status.amount.isZero() ? [] : [{ type: 'amount', label: 'Amount' } as const]),
    ...(code && issuer ? [text('Asset', code), text('Asset issuer', issuer)] : []),
    text('Memo', memoValue || '[none]'),
    ...(status.estimatedFees.isZero() ? [] : [{ type: 'fees', label: 'Fees' } as const]),
  ]
}

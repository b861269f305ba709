import { textField } from '#core/bridge-builders/device-fields.ts'
import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import type { StellarTransaction } from '../transaction.ts'

export const getStellarDeviceFields: DeviceReview = ({ account, status, ...o }) => {
  const { assetReference, assetOwner, memoValue }: StellarTransaction = o.transaction
  const token = account.type === 'TokenAccount' ? account.token : undefined
  const code = token?.tokenIdentifier ?? assetReference
  const issuer = token?.contractAddress ?? assetOwner
  return [
    textField('Network', 'Public'),
    ...(status.amount.isZero() ? [] : [{ type: 'amount', label: 'Amount' } as const]),
    ...(code && issuer ? [textField('Asset', code), textField('Asset issuer', issuer)] : []),
    textField('Memo', memoValue || '[none]'),
    ...(status.estimatedFees.isZero() ? [] : [{ type: 'fees', label: 'Fees' } as const]),
  ]
}

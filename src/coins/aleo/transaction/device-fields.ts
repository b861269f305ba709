import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { type AleoTransaction, aleoModes } from '../transaction.ts'

export const getAleoDeviceFields: DeviceReview = ({
  account,
  parentAccount,
  transaction,
  status,
}) => {
  const { mode = 'transfer_public', recipient }: AleoTransaction = transaction
  const from = getMainAccount(account, parentAccount).freshAddress
  const fees: DeviceTransactionField = status.estimatedFees.isZero()
    ? {
        type: 'text',
        label: 'Fees',
        value: 'Sponsored by Provable',
        valueI18nKey: 'aleo.shared.sponsoredByProvable',
      }
    : { type: 'fees', label: 'Fees' }
  return [
    { type: 'text', label: 'Method', value: aleoModes[mode]?.label ?? 'Unknown' },
    { type: 'address', label: 'From', address: from },
    { type: 'address', label: 'To', address: recipient },
    ...(mode === 'claim_unbond_public' ? [] : [{ type: 'amount', label: 'Amount' } as const]),
    fees,
  ]
}

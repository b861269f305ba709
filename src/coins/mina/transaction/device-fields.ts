import { getMainAccount } from '#core/accounts/account-parts.ts'
import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { MinaTransaction } from '../transaction.ts'

/** To end a delegation is to delegate to oneself: the device shows no difference. */
export const getMinaDeviceTransactionFields: DeviceReview = o => {
  const { mode = 'send', recipient, memo }: MinaTransaction = o.transaction
  const write = (label: string, value: string): DeviceTransactionField => ({
    type: 'text',
    label,
    value,
  })
  if (mode === 'send') {
    return [...amountAndFeesFields(o), ...(memo ? [write('Memo', memo)] : [])]
  }
  return [
    write('Type', 'Delegation'),
    write('Delegator', getMainAccount(o.account, o.parentAccount).freshAddress),
    write('Delegate', recipient),
    { type: 'fees', label: 'Fee' },
  ]
}

import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { findOffer } from '../account.ts'
import type { CantonTransaction } from '../transaction.ts'

const names: Partial<Record<string, string>> = {
  onboard: 'Create Party',
  accept: 'Accept Transfer',
  reject: 'Reject Transfer',
  withdraw: 'Withdraw Transfer',
}

export const getCantonDeviceFields: DeviceReview = ({ account, parentAccount, status, ...o }) => {
  const { mode = 'send', memo }: CantonTransaction = o.transaction
  const offer = findOffer(getMainAccount(account, parentAccount), o.transaction)
  const fields: DeviceTransactionField[] = [
    { type: 'text', label: 'Method', value: names[mode] ?? 'Transfer' },
  ]
  if (mode === 'send') fields.push({ type: 'amount', label: 'Amount' })
  if (offer) {
    fields.push({ type: 'address', label: 'Sender', address: offer.sender })
    fields.push({ type: 'address', label: 'Receiver', address: offer.receiver })
  }
  if (!status.estimatedFees.isZero()) fields.push({ type: 'fees', label: 'Fees' })
  if (memo) fields.push({ type: 'text', label: 'Comment', value: memo })
  return fields
}

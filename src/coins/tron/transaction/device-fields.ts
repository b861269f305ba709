import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { TronTransaction } from '../transaction.ts'

const ownAddressLabels = new Map([
  ['freeze', 'Freeze To'],
  ['unfreeze', 'Unfreeze To'],
  ['legacyUnfreeze', 'Unfreeze To'],
  ['withdrawExpireUnfreeze', 'Withdraw unfrozen to'],
])

export const getTronDeviceFields: DeviceReview = o => {
  const { mode = 'send', recipient, familySpecificData = {} }: TronTransaction = o.transaction
  const { resource, votes = [] } = familySpecificData
  const { freshAddress: own } = getMainAccount(o.account, o.parentAccount)
  const ownLabel = ownAddressLabels.get(mode)
  const fields: (DeviceTransactionField | false | undefined)[] = [
    !!resource && {
      type: 'text',
      label: 'Resource',
      value: resource.charAt(0).toUpperCase() + resource.slice(1).toLowerCase(),
    },
    votes.length > 0 && { type: 'tron.votes', label: 'Votes' },
    !o.status.amount.isZero() && { type: 'amount', label: 'Amount' },
    !!ownLabel && { type: 'address', label: ownLabel, address: own },
    // As an address it would look like somebody who is paid.
    mode === 'unDelegateResource' && { type: 'text', label: 'Undelegate from', value: recipient },
    mode !== 'send' && { type: 'address', label: 'From Address', address: own },
  ]
  return fields.filter(field => !!field)
}

import { getMainAccount } from '#core/accounts/account-parts.ts'
import { amountAndFeesFields, textField } from '#core/bridge-builders/device-fields.ts'
import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import { getTezosStakingInfo } from '../account.ts'
import type { TezosTransaction } from '../transaction.ts'

export const getTezosDeviceFields: DeviceReview = o => {
  const { mode = 'send', recipient, storageLimit }: TezosTransaction = o.transaction
  const account = getMainAccount(o.account, o.parentAccount)
  const baker = mode === 'delegate' ? recipient : getTezosStakingInfo(account).delegateAddress
  return [
    { type: 'address', label: 'Source', address: account.freshAddress },
    ...(mode === 'send' || !baker
      ? []
      : [{ type: 'tezos.delegateValidator', label: 'Validator', address: baker } as const]),
    ...(mode === 'delegate'
      ? [{ type: 'address', label: 'Delegate', address: recipient } as const]
      : []),
    ...amountAndFeesFields(o),
    textField('Storage Limit', storageLimit?.toFixed() ?? '0'),
  ]
}

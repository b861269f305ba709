import { getMainAccount } from '#core/accounts/account-parts.ts'
import { textField } from '#core/bridge-builders/device-fields.ts'
import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import type { CosmosMode, CosmosTransaction } from '../transaction.ts'
import { MAKER } from './build-messages.ts'

const kinds: Record<CosmosMode, string> = {
  send: 'Send',
  delegate: 'Delegate',
  undelegate: 'Undelegate',
  redelegate: 'Redelegate',
  claimReward: 'Withdraw Reward',
  compoundReward: 'Withdraw Reward',
}

const validatorField = (label: string, address: string) =>
  ({ type: 'cosmos.validatorName', label, address }) as const

export const getCosmosDeviceFields: DeviceReview = o => {
  const transaction: CosmosTransaction = o.transaction
  const { mode = 'send', valAddress = '', dstValAddress = '' } = transaction
  const { status } = o
  const isPayment = mode === 'send'
  const memo = transaction.memo || (isPayment ? '' : MAKER)
  return [
    textField('Type', kinds[mode]),
    ...(status.amount.gt(0) ? [{ type: 'amount', label: 'Amount' } as const] : []),
    ...(isPayment
      ? [
          {
            type: 'address',
            label: 'From',
            address: getMainAccount(o.account, o.parentAccount).freshAddress,
          } as const,
        ]
      : mode === 'redelegate'
        ? [
            validatorField('Validator Dest', dstValAddress),
            validatorField('Validator Source', valAddress),
          ]
        : [validatorField('Validator', valAddress)]),
    ...(mode === 'compoundReward' ? [textField('Type', 'Delegate')] : []),
    ...(memo ? [textField('Memo', memo)] : []),
    ...(status.estimatedFees.gt(0) ? [{ type: 'fees', label: 'Fee' } as const] : []),
  ]
}

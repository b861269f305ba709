import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { stakingMemos } from '../config.ts'
import type { HederaTransaction } from '../transaction.ts'

const text = (label: string, value: string): DeviceTransactionField => ({
  type: 'text',
  label,
  value,
})

const methods: Partial<Record<string, string>> = {
  tokenAssociate: 'Associate Token',
  delegate: 'Delegate',
  undelegate: 'Undelegate',
  redelegate: 'Redelegate',
  claimReward: 'Claim Rewards',
}

export const getHederaDeviceFields: DeviceReview = ({ status, ...o }) => {
  const transaction: HederaTransaction = o.transaction
  const { mode = 'send', useAllAmount, gasLimit, valId, assetReference } = transaction
  const memo = stakingMemos[mode] ?? transaction.memo
  const isPayment = mode === 'send'
  return [
    text('Method', methods[mode] ?? (useAllAmount ? 'Transfer All' : 'Transfer')),
    ...(isPayment ? [{ type: 'amount', label: 'Amount' } as const] : []),
    ...(mode === 'tokenAssociate' && assetReference ? [text('Token', assetReference)] : []),
    ...(status.estimatedFees.isZero() ? [] : [{ type: 'fees', label: 'Fees' } as const]),
    ...(isPayment && gasLimit?.gt(0) ? [text('Gas Limit', gasLimit.toFixed())] : []),
    ...(valId ? [text('Staked Node ID', valId)] : []),
    ...(memo ? [text('Memo', memo)] : []),
  ]
}

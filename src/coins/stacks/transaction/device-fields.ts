import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import { readFamilyMemo } from '#core/coin-modules/family-memo.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { StacksTransaction } from '../transaction.ts'

export const getStacksDeviceFields: DeviceReview = ({ account, transaction, status }) => {
  const {
    mode = 'send',
    recipient,
    nonce,
    valAddress,
    familySpecificData,
  }: StacksTransaction = transaction
  const memo = readFamilyMemo(transaction)
  const positions = account.type === 'Account' ? account.stakingPositions : undefined
  const pool = valAddress || positions?.[0]?.delegate
  const cycles = mode === 'undelegate' ? undefined : familySpecificData?.numCycles
  const write = (label: string, value: string | number | undefined): DeviceTransactionField[] =>
    value === undefined || value === '' ? [] : [{ type: 'text', label, value: String(value) }]
  return [
    ...(mode === 'send'
      ? [{ type: 'address', label: 'Recipient', address: recipient } as const]
      : [...write('Pool', pool), ...write('Number of cycles', cycles)]),
    ...amountAndFeesFields({ status }),
    // The number of a new payment is known only when it is signed.
    ...write('Nonce', nonce),
    ...(mode === 'send' ? write('Memo', memo) : []),
  ]
}

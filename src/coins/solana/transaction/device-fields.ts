import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import {
  getTextMemo,
  getTransactionStakeAccount,
  getTransactionValidator,
  getTransferFee,
  isTokenSend,
  type SolanaMode,
  type SolanaTransaction,
} from '../transaction.ts'

/** As the device app calls them. */
const names: Record<SolanaMode, string> = {
  send: 'Transfer',
  stake: 'Delegate from',
  delegate: 'Delegate',
  undelegate: 'Deactivate stake',
  unstake: 'Withdraw stake',
  split: 'Split stake',
  'opt-in': 'Create token account',
  approve: 'Delegate tokens',
  revoke: 'Revoke delegation',
}

export const getDeviceTransactionConfig: DeviceReview = ({ transaction: anyone, status }) => {
  const transaction: SolanaTransaction = anyone
  const { mode = 'send' } = transaction
  const texts = {
    Type: isTokenSend(transaction) ? 'Token transfer' : names[mode],
    Validator: getTransactionValidator(transaction),
    'Stake account': getTransactionStakeAccount(transaction),
    Memo: getTextMemo(transaction),
  }
  const fields: DeviceTransactionField[] = Object.entries(texts).flatMap(([label, value]) =>
    value ? [{ type: 'text' as const, label, value }] : [],
  )
  if (getTransferFee(transaction)?.feeBps) {
    fields.push({ type: 'solana.token.transferFee', label: 'Transfer fee' })
  }
  const costs = amountAndFeesFields({ status }).map(field =>
    // The device adds what the new stake account must hold to exist.
    mode === 'stake' && field.type === 'amount'
      ? ({ type: 'solana.stake.amount', label: field.label } as const)
      : field,
  )
  return [...fields, ...costs]
}

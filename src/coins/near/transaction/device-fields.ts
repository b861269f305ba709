import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import type { NearTransaction } from '../transaction.ts'
import { getPoolMethod } from './build-actions.ts'

export const getNearDeviceTransactionConfig: DeviceReview = o => {
  const { mode = 'send', recipient, useAllAmount }: NearTransaction = o.transaction
  const method = getPoolMethod(mode, useAllAmount)
  const confirm = { type: 'text', label: 'Confirm', value: method ?? 'transfer' } as const
  const amount = { type: 'amount', label: mode === 'stake' ? 'Deposit' : 'Amount' } as const
  if (!method) return [confirm, amount, { type: 'address', label: 'To', address: recipient }]
  const pool = { type: 'text', label: 'To', value: recipient } as const
  return mode === 'stake' ? [confirm, amount, pool] : [confirm, pool, amount]
}

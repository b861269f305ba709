import { expect, test } from 'vitest'
import { FeeTooHigh } from '#core/errors/coin-errors.ts'
import type { Intent, IntentStatus } from '#core/model/coin-api.ts'
import { warnOfLoss } from './lost-payments.ts'

const zeros = (count: number) => '0'.repeat(count)
const token = { type: 'token', assetReference: '0xA0b86991' }
const issued = { type: 'token', assetReference: 'USDC', assetOwner: 'GISSUER' }
/** One of many that its contract has. */
const held = [{ type: 'fa2', assetReference: 'KT1Other:0', assetOwner: 'me' }]
const data = { type: 'buffer', value: Uint8Array.of(1) }
const status: IntentStatus = {
  errors: {},
  warnings: { recipient: new FeeTooHigh() },
  estimatedFees: 1n,
  amount: 1n,
  totalSpent: 2n,
}

test.each<[string, recipient: string, expected: string, fields?: object, mode?: string]>([
  ['zero', `0x${zeros(40)}`, 'PaymentToNobody'],
  ['a precompiled contract', `0x${zeros(39)}1`, 'PaymentToNobody'],
  ['one on Sui', `0x${zeros(63)}2`, 'PaymentToNobody'],
  ['the furnace', `0x${zeros(36)}dEaD`, 'PaymentToNobody'],
  ['zero on TON', 'EQAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAM9c', 'PaymentToNobody'],
  ['zero on Stellar', `G${'A'.repeat(52)}WHF`, 'PaymentToNobody'],
  ['zero on Algorand', `${'A'.repeat(52)}Y5HFKQ`, 'PaymentToNobody'],
  ['zero on Tron', 'T9yD14Nj9j7xAB4dbGeiX9h8unkKHxuWwb', 'PaymentToNobody'],
  ['zero on XRP', 'rrrrrrrrrrrrrrrrrrrrrhoLvTp', 'PaymentToNobody'],
  ['somebody', `0x${'1'.repeat(40)}`, 'FeeTooHigh'],
  ['the token', '0xa0B86991', 'PaymentToTokenContract', { asset: token }],
  ['another token', 'kt1OTHER', 'PaymentToTokenContract', { asset: token }],
  ['the contract that changes the coins', 'KT1Other', 'FeeTooHigh'],
  ['the issuer', 'GISSUER', 'PaymentToIssuer', { asset: issued }],
  ['a stake', `0x${zeros(36)}1005`, 'FeeTooHigh', { intentType: 'staking' }, 'delegate'],
  ['a call', `0x${zeros(36)}1005`, 'FeeTooHigh', { data }],
])('a payment to %s', (_case, recipient, expected, fields, mode) => {
  const asset = { type: 'native' }
  const payment = { intentType: 'transaction', type: 'send', sender: 'me', asset, recipient }
  const intent = { ...payment, ...fields } as Intent
  const transaction = { ...(mode && { mode }) } as Parameters<typeof warnOfLoss>[0]
  const { warnings } = warnOfLoss(transaction, intent, status, held)
  const [first] = Object.values(warnings)
  expect(first?.name).toBe(expected)
})

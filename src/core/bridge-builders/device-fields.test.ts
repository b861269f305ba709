import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import {
  alwaysAmountAndFeesFields as always,
  amountFromAddressFields as fromAddress,
  methodTransferFields as method,
} from './device-fields.ts'

const account = { type: 'Account', freshAddress: 'own' } as Account
const send = { mode: 'send' }

test.each<[string, DeviceReview, object, amount: number, fee: number, rows: string[]]>([
  ['a payment names no sender', fromAddress, send, 5, 1, ['Amount']],
  ['anything else does', fromAddress, { mode: 'claim' }, 0, 1, ['From Address own']],
  ['a payment by its method', method, send, 5, 1, ['Method Transfer', 'Amount', 'Fees']],
  ['everything has no amount', method, { useAllAmount: true }, 5, 0, ['Method Transfer All']],
  ['nothing is shown, too', always, send, 0, 0, ['Amount', 'Fees']],
])('%s', async (_name, review, transaction, amount, fee, rows) => {
  const status = { amount: new BigNumber(amount), estimatedFees: new BigNumber(fee) }
  const fields = await review({ account, transaction, status: status as TransactionStatus })
  const texts = fields.map(field =>
    [field.label, 'value' in field && field.value, 'address' in field && field.address]
      .filter(Boolean)
      .join(' '),
  )
  expect(texts).toEqual(rows)
})

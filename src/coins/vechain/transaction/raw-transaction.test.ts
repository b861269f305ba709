import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import { vtho } from '../vtho.ts'
import { reviewRawTransaction } from './raw-transaction.ts'

const recipient = '0x7567D83b7b8d80ADdCb281A71d54Fc7B3364ffed'
const transferTo = (amount: bigint) =>
  `0xa9059cbb${recipient.slice(2).padStart(64, '0')}${amount.toString(16).padStart(64, '0')}`

test('of a transaction that an app has built, people see every payment and call', () => {
  const token = `0x${'ab'.repeat(20)}`
  const allowance = transferTo(2n * 10n ** 18n).replace('a9059cbb', '095ea7b3')
  const clauses = [
    { to: recipient, value: '7', data: '0x' },
    { to: vtho.contractAddress, value: 0, data: transferTo(15n * 10n ** 17n) },
    { to: token, value: '0x5', data: transferTo(3n) },
    { to: vtho.contractAddress, value: 0, data: allowance },
  ]
  const common = { chainTag: 74, blockRef: `0x${'0'.repeat(16)}`, expiration: 9 }
  const transaction = JSON.stringify({ ...common, clauses, gas: 80_000, nonce: 1 })
  const review = reviewRawTransaction({ account: {} as Account, transaction })
  expect(review.payments).toMatchObject([
    { recipient, amount: new BigNumber(7) },
    { recipient, amount: '1.5\u00a0VTHO' },
    { recipient: expect.stringMatching(new RegExp(token, 'i')), amount: new BigNumber(5) },
  ])
  expect(review.spent).toEqual(new BigNumber(12))
  expect(review.details).toContainEqual(['data', transferTo(3n)])
  expect(review.details).toContainEqual(['spender', recipient])
  expect(review.details).toContainEqual(['may spend', '2\u00a0VTHO'])
})

import { expect, test } from 'vitest'
import { FeeTooHigh, NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { PaymentToNobody } from '#core/generic-bridge/lost-payments.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { findProblem } from './amount-message.ts'

test('of several problems, the one that costs most is told', () => {
  const tell = (errors: object, warnings: object) =>
    findProblem({ errors, warnings } as TransactionStatus)?.error.message
  const unused = new Error('nobody has used the address')
  const lost = { recipient: new PaymentToNobody('lost') }
  const poor = { amount: new NotEnoughBalance('too little') }
  expect(tell({}, { feeTooHigh: new FeeTooHigh() })).toBeUndefined()
  expect(tell({}, { amount: unused })).toBe(unused.message)
  expect(tell({}, { amount: unused, ...lost })).toBe('lost')
  expect(tell(poor, { amount: unused, ...lost })).toBe('too little')
})

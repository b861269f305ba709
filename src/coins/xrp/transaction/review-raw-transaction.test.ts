import { expect, test } from 'vitest'
import { encode } from 'xrpl'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { reviewRawTransaction } from './review-raw-transaction.ts'

const [Account, other] = [
  'rHsMGQEkVNJmpGWs8XUBoTBiAAbwxZN5v3',
  'rJb5KsHsDHF1YS5B5DU6QCkH5NsPaKQTcy',
]
const review = (fields: Parameters<typeof encode>[0]) =>
  reviewRawTransaction({ account: makeTestAccount(Account), transaction: encode(fields) })

test('a raw transaction tells its kind, whom it pays, its fee and what else it names', () => {
  const takeOver = { TransactionType: 'SetRegularKey', Account, RegularKey: other, Fee: '12' }
  expect(review({ ...takeOver, Sequence: 3 } as never)).toEqual({
    kind: 'SetRegularKey',
    payments: [],
    fee: new BigNumber(12),
    details: [['RegularKey', other]],
    warnings: [expect.objectContaining({ name: 'XrpKeysChange' })],
  })
  const RawTransactions = [{ RawTransaction: { ...takeOver, Fee: '0', Sequence: 4 } }]
  const batch = { TransactionType: 'Batch', Account, Fee: '40', Sequence: 3, RawTransactions }
  expect(review(batch as never).warnings).toMatchObject([{ name: 'XrpKeysChange' }])
  const payment = { TransactionType: 'Payment', Account, Destination: other, Fee: '100000000' }
  expect(review({ ...payment, Amount: '1000000', DestinationTag: 7 } as never)).toEqual({
    kind: 'Payment',
    payments: [{ recipient: other, amount: new BigNumber(1_000_000) }],
    fee: new BigNumber(100_000_000),
    details: [['DestinationTag', '7']],
    warnings: [],
  })
  const everything = { TransactionType: 'AccountDelete', Account, Destination: other, Fee: '12' }
  expect(review(everything as never)).toMatchObject({
    details: [['Destination', other]],
    warnings: [{ name: 'WholeBalanceWarning' }],
  })
  const issued = { currency: 'USD', issuer: other, value: '2.5' }
  expect(review({ ...payment, Amount: issued } as never).payments[0]?.amount).toBe('2.5 USD')
})

import { expect, test } from 'vitest'
import { explainSimulation } from './broadcast.ts'

test.each([
  ['InsufficientFundsForFee', 'Insufficient funds for fee'],
  [{ InsufficientFundsForRent: { account_index: 1 } }, 'Insufficient funds for rent'],
  [{ InstructionError: [2, { Custom: 17 }] }, 'Token account frozen'],
  [{ InstructionError: [0, { Custom: 1 }] }, 'Insufficient funds'],
  [{ InstructionError: [0, 'InsufficientFunds'] }, 'Insufficient funds'],
  [{ InstructionError: [0, { Custom: 6 }] }, 'Transaction simulation failed'],
  ['SanitizeFailure', 'Transaction simulation failed'],
])('%j', (error, message) => {
  expect(explainSimulation(error)).toMatchObject({ name: 'InvalidTransactionError', message })
})

test.each(['BlockhashNotFound', { BlockhashNotFound: null }])(
  '%j means that time ran out',
  error => {
    const message = 'Blockhash not found'
    expect(explainSimulation(error)).toMatchObject({ name: 'TransactionExpired', message })
  },
)

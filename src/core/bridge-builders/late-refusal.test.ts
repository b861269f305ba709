import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { explainLateRefusal } from './late-refusal.ts'

const silent = () => Promise.reject(new NetworkDown())

test.each<[string, expected: string, height: number, next?: bigint, refusal?: Error]>([
  ['in time', 'Error', 90, 5n],
  ['in the last block', 'Error', 100, 5n],
  ['later', 'TransactionExpired', 101, 5n],
  ['beside another payment', 'UsedNonceError', 90, 6n],
  ['where nothing has a number', 'Error', 90],
  ['without an answer', 'NetworkDown', 101, 6n, new NetworkDown()],
])('a payment that is refused %s', async (_when, expected, height, next, refusal) => {
  const error = refusal ?? new Error('bad signature')
  const signed = { validUntilHeight: 100, transactionSequenceNumber: new BigNumber(5) }
  const chain = { getHeight: async () => height, getNextSequence: async () => next }
  const explained = explainLateRefusal(signed, chain)(error)
  await expect(explained).rejects.toMatchObject({ name: expected, message: error.message })
  const unexplained = explainLateRefusal(signed, { getHeight: silent, getNextSequence: silent })
  await expect(unexplained(error)).rejects.toBe(error)
})

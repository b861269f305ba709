import { expect, test } from 'vitest'
import type { Activity } from '../node/ask-indexer.ts'
import { toChainOperations } from './chain-operations.ts'

test('what others delegate to a baker is no operation of his account', () => {
  const [baker, other] = [{ address: 'tz1baker' }, { address: 'tz1other' }]
  const delegate = (sender: Activity['sender']): Activity => ({
    type: 'delegation',
    id: 1,
    level: 7,
    timestamp: new Date(0),
    hash: 'op',
    status: 'applied',
    sender,
    newDelegate: baker,
    bakerFee: 400n,
  })
  expect(toChainOperations(baker.address, [delegate(other)])).toEqual([])
  expect(toChainOperations(baker.address, [delegate(baker)])).toMatchObject([{ type: 'DELEGATE' }])
})

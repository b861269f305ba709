import { expect, test } from 'vitest'
import { readTokenTransfer } from './list-operations.ts'

const word = (digits: string) => `0x${digits.padStart(64, '0')}`
const log = {
  address: '0x0000000000000000000000000000456e65726779',
  topics: ['0xddf2', word('a1'), word('b2')],
  data: word('ff'),
  meta: { txID: '0x1', txOrigin: '0xa1', blockID: '0x2', blockNumber: 2, blockTimestamp: 3 },
}

test('a collectible is no amount of a token', () => {
  expect(readTokenTransfer(log)).toMatchObject({
    value: 255n,
    asset: { assetReference: '0x0000000000000000000000000000456E65726779' },
  })
  const collectible = { ...log, topics: [...log.topics, word('7')], data: '0x' }
  expect(readTokenTransfer(collectible)).toBeUndefined()
})

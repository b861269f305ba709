import { expect, it } from 'vitest'
import { getTransactionMemoTagValue } from './memo-tag-value.ts'

it.each([
  [{ family: 'bitcoin', memo: 'x', tag: 1 }, undefined],
  [{ family: 'xrp', tag: 7, memo: 'x' }, 7],
  [{ family: 'ton', comment: { text: 'hello' } }, 'hello'],
  [{ family: 'ton' }, undefined],
  [{ family: 'hedera', memoValue: null }, undefined],
  [{ family: 'solana', memoType: 'TEXT', memoValue: 'x' }, 'x'],
  [{ family: 'solana', memoType: 'OTHER', memoValue: 'x' }, undefined],
  [{ family: 'casper', transferId: '12', memo: 'x' }, '12'],
  [{ family: 'cosmos', memo: 'x', memoValue: 'y' }, 'x'],
])('reads the memo of %j where its family keeps it', (transaction, value) => {
  expect(getTransactionMemoTagValue(transaction)).toBe(value)
})

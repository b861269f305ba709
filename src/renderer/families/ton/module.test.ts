import { expect, test } from 'vitest'
import type { Operation } from '#core/model/operation.ts'
import { familyUiModule } from './module.ts'

const view = { tx: 'https://explorer.test/tx/$hash', address: '' }
const find = (extra: object) =>
  familyUiModule.getTransactionExplorer?.(view, { hash: 'message', extra } as Operation)

test('the explorer finds a payment by its message until its transaction is known', () => {
  expect(find({ explorerHash: 'abc' })).toBe('https://explorer.test/tx/abc')
  expect(find({ explorerHash: '' })).toBe('https://explorer.test/tx/by-msg-hash/message')
})

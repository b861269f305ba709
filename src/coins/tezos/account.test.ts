import { expect, test } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import type { OperationType } from '#core/model/operation.ts'
import { getAccountDelegationSync } from './account.ts'

const account = makeTestAccount('tz1')
/** Newest first. */
const list = (...types: (OperationType | 'failed')[]) =>
  types.map((type, index) => ({
    ...makeTestOperation(account.id),
    hash: `${type} ${index}`,
    type: type === 'failed' ? ('DELEGATE' as const) : type,
    hasFailed: type === 'failed',
    recipients: [`baker ${index}`],
    date: new Date(100 - index),
  }))

test.each([
  ['a failed change counts for nothing', ['failed', 'DELEGATE'], [], 'baker 1', false],
  ['the end holds once it is confirmed', ['UNDELEGATE', 'DELEGATE'], [], undefined, false],
  ['until then the baker stays', ['DELEGATE'], ['UNDELEGATE'], 'baker 0', true],
  ['a new baker is shown at once', ['IN'], ['DELEGATE'], 'baker 0', true],
] as const)('%s', (_, operations, pending, address, isPending) => {
  const found = getAccountDelegationSync({
    ...account,
    operations: list(...operations),
    pendingOperations: list(...pending).map(one => ({ ...one, hash: `pending ${one.hash}` })),
  })
  expect(found?.address).toBe(address)
  expect(found?.isPending ?? false).toBe(isPending)
})

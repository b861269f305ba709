import { describe, expect, it } from 'vitest'
import { encodeTokenAccountId } from '#core/accounts/account-id.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Operation } from '#core/model/operation.ts'
import {
  decodeOperationId,
  encodeOperationId,
  encodeSubOperationId,
  patchOperationWithHash,
} from './operation-id.ts'

const accountId = 'js:2:near:my-own-account.near:'
const tokenAccountId = encodeTokenAccountId(accountId, { id: 'near/nep141/a-b_c' })

describe('operation ids', () => {
  it.each([
    [accountId, 'hash', 'OUT'],
    [accountId, '', 'WITHDRAW_UNSTAKED'],
    [tokenAccountId, 'hash', 'IN'],
  ])('%s-%s-%s there and back', (account, hash, type) => {
    const parts = { accountId: account, hash, type }
    expect(decodeOperationId(encodeOperationId(account, hash, type))).toEqual(parts)
    expect(decodeOperationId(encodeSubOperationId(account, hash, type, 12))).toEqual(parts)
  })

  it('derives all ids again when a broadcast gives the hash', () => {
    const operation = (account: string, type: string) =>
      ({
        id: encodeOperationId(account, '', type),
        hash: '',
        type,
        accountId: account,
        value: new BigNumber(1),
      }) as Operation
    const optimistic = {
      ...operation(accountId, 'FEES'),
      subOperations: [operation(tokenAccountId, 'OUT')],
    }
    expect(patchOperationWithHash(optimistic, 'beef')).toMatchObject({
      id: `${accountId}-beef-FEES`,
      subOperations: [{ id: `${tokenAccountId}-beef-OUT`, hash: 'beef' }],
    })
  })
})

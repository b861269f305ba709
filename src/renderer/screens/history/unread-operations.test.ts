import { expect, it } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { blacklistToken, showToken } from '#renderer/shell/store/settings/settings.slice.ts'
import { hasUnreadOperationsSelector, initHistory, markOperationsAsSeen } from './history.slice.ts'

it('tells of unread operations only once the user has looked, and not of planted ones', () => {
  const store = createStore()
  const account = makeTestAccount('0x1')
  const token = makeTestTokenAccount(account)
  const planted = makeTestOperation(token.id, { date: new Date(), value: new BigNumber(0) })
  const real = { ...planted, value: new BigNumber(1) }
  const hasUnread = (operation: typeof real, lastSeenOperationDate: string) => {
    store.dispatch(
      replaceAccounts([{ ...account, subAccounts: [{ ...token, operations: [operation] }] }]),
    )
    if (lastSeenOperationDate) store.dispatch(initHistory({ lastSeenOperationDate }))
    return hasUnreadOperationsSelector(store.getState())
  }
  expect(hasUnread(real, '')).toBe(false)
  expect(hasUnread(real, '2020-01-01')).toBe(true)
  expect(hasUnread(planted, '2020-01-01')).toBe(false)
  expect(hasUnread(real, 'no date')).toBe(false)
  store.dispatch(blacklistToken(token.token.id))
  expect(hasUnread(real, '2020-01-01')).toBe(false)
  store.dispatch(showToken(token.token.id))
  store.dispatch(markOperationsAsSeen())
  expect(hasUnreadOperationsSelector(store.getState())).toBe(false)
})

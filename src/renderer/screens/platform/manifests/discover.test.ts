import { expect, test } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { findHandedAccounts } from '../catalogue/find-handed-accounts.ts'
import { listChosenAccounts, rememberChosenAccounts, storedDiscover } from './discover.slice.ts'

const savings = makeTestAccount('0x1')
const holidays = makeTestAccount('0x2')
const token = makeTestTokenAccount(holidays)
holidays.subAccounts = [token]
const accounts = [savings, holidays]

test('an app reaches the accounts that were chosen for it, and for no other', () => {
  const store = createStore()
  store.dispatch(replaceAccounts(accounts))
  // As an earlier version has stored it.
  const currentAccountHist = { dapp: getAccountAlias(savings.id) }
  const restored = storedDiscover.restore({ currentAccountHist })
  if (restored) store.dispatch(restored)
  store.dispatch(rememberChosenAccounts('swap', [holidays]))
  store.dispatch(rememberChosenAccounts('__proto__', [savings]))
  const list = (appId: string) => listChosenAccounts(store.getState(), appId)
  expect(['dapp', 'swap', '__proto__', 'constructor'].map(list)).toEqual([
    [savings],
    [holidays],
    [savings],
    [],
  ])
})

const [savingsAlias, tokenAlias] = [savings, token].map(({ id }) => getAccountAlias(id))

test.each([
  ['its own screen', { id: savingsAlias }, { accountId: savings.id }, [savings]],
  ['a screen that names a token', { a: tokenAlias }, { defaultToken: { a: token.id } }, [holidays]],
  [
    'another app',
    { goToURL: `https://a.test/?from=${savingsAlias}` },
    { accountIds: [savings.id] },
    [savings],
  ],
  ['a link alone', { id: savingsAlias }, { isOpenedByLink: true }, []],
  ['a screen that does not tell it', { theme: 'dark' }, { accountId: savings.id }, []],
])('%s opens an app with accounts', (_, inputs, routeState, expected) => {
  expect(findHandedAccounts(accounts, inputs, routeState)).toEqual(expected)
})

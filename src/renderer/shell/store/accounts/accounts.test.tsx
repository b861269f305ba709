// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { expect, it } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createStore } from '../create-store.ts'
import { accountCurrenciesSelector, shallowAccountsSelector } from './account-selectors.ts'
import { accountsLoaded, removeAccount, updateAccount } from './accounts.slice.ts'
import { useAccountIdByAlias } from './use-account-id-by-alias.ts'

function createWallet() {
  const [first, second] = [makeTestAccount('0x1'), makeTestAccount('0x2')]
  const store = createStore()
  store.dispatch(accountsLoaded({ accounts: [first, second], accountsUserData: [] }))
  return { store, first, second }
}

it('changes one account and leaves the others, and the list when nothing changes', () => {
  const { store, first, second } = createWallet()
  store.dispatch(updateAccount({ id: first.id, blockHeight: 101 }))
  const changed = store.getState().accounts
  expect(changed).toEqual([{ ...first, blockHeight: 101 }, second])
  expect(changed[1]).toBe(second)

  store.dispatch(updateAccount({ id: 'unknown', blockHeight: 102 }))
  store.dispatch(removeAccount({ id: 'unknown' }))
  expect(store.getState().accounts).toBe(changed)
})

it('gives lists the same accounts until a balance changes', () => {
  const { store, first } = createWallet()
  const read = () => shallowAccountsSelector(store.getState())
  const before = read()
  const currencies = accountCurrenciesSelector(store.getState())
  expect(currencies.map(({ id }) => id)).toEqual(['ethereum'])

  store.dispatch(updateAccount({ id: first.id, operations: [makeTestOperation(first.id)] }))
  expect(read()).toBe(before)

  const token = makeTestTokenAccount(first, { balance: new BigNumber(5) })
  store.dispatch(updateAccount({ id: first.id, subAccounts: [token] }))
  expect(read()).toBe(store.getState().accounts)
  expect(accountCurrenciesSelector(store.getState())).toHaveLength(2)
})

it('finds the account of a route, also of a token account that a sync found', () => {
  const { store, first } = createWallet()
  const token = makeTestTokenAccount(first)
  store.dispatch(updateAccount({ id: first.id, subAccounts: [token] }))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  const find = (alias?: string) =>
    renderHook(() => useAccountIdByAlias(alias), { wrapper }).result.current
  expect(find(getAccountAlias(first.id))).toBe(first.id)
  expect(find(getAccountAlias(token.id))).toBe(token.id)
  expect(find(first.id)).toBe(first.id)
  for (const name of ['nonsense', 'constructor', '__proto__']) expect(find(name)).toBeUndefined()
})

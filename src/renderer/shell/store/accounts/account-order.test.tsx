// @vitest-environment jsdom
import { cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { afterEach, expect, it } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { receiveRates } from '#core/countervalues/countervalues.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setAccountName } from '#core/wallet-state/account-names.ts'
import { createStore } from '../create-store.ts'
import { updateSettings } from '../settings/settings.slice.ts'
import { useAccountsOrderRefresh, useSortedFlatAccounts } from './account-order.ts'
import { matchesAccountSearch } from './account-search.ts'
import { replaceAccounts } from './accounts.slice.ts'

afterEach(cleanup)

const ether = makeTestAccount('0xBTCfa11', { balance: new BigNumber(2e18) })
const token = makeTestTokenAccount(ether)
const withToken = { ...ether, subAccounts: [token] }
const bitcoin = makeTestAccount('bc1', {
  currency: getCryptoCurrencyById('bitcoin'),
  balance: new BigNumber(1e8),
})

it.each([
  ['', bitcoin, false, true],
  ['btc', bitcoin, false, true],
  ['btc', ether, false, true], // in the address
  ['savings', ether, false, true],
  [' savings', ether, false, false],
  ['test token', withToken, false, false],
  ['test token', withToken, true, true],
  ['btcfa11', token, false, false],
])('“%s” in %o, with its tokens: %s', (search, account, includeSubAccounts, expected) => {
  const walletState = { accountNames: { [ether.id]: 'Savings' } }
  expect(matchesAccountSearch(walletState, search, account, includeSubAccounts)).toBe(expected)
})

it('orders the accounts by what the user has just chosen', () => {
  const store = createStore()
  store.dispatch(replaceAccounts([withToken, bitcoin]))
  store.dispatch(setAccountName(bitcoin.id, 'Zoo'))
  const time = Date.now()
  store.dispatch(
    receiveRates({
      'USD bitcoin': { latest: { price: 80_000, time } },
      'USD ethereum': { latest: { price: 3000, time } },
    }),
  )
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  const { result, rerender } = renderHook(
    () => ({
      refresh: useAccountsOrderRefresh(),
      all: useSortedFlatAccounts(),
      filled: useSortedFlatAccounts({ enforceHideEmptySubAccounts: true }),
    }),
    { wrapper },
  )
  const refreshBy = (orderAccounts: 'balance|desc' | 'name|asc') => {
    store.dispatch(updateSettings({ orderAccounts }))
    result.current.refresh()
    rerender()
    return result.current.all.map(({ id }) => id)
  }
  expect(refreshBy('balance|desc')).toEqual([bitcoin.id, ether.id, token.id])
  expect(refreshBy('name|asc')).toEqual([ether.id, token.id, bitcoin.id])
  expect(result.current.filled).toHaveLength(2)
})

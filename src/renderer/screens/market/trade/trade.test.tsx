// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, it } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { isAvailableOnSwap } from './availability.ts'
import { useNavigateToBuy, useNavigateToSwap } from './trade-navigation.ts'

afterEach(cleanup)

const first = makeTestAccount('0x1', { balance: new BigNumber(5) })
const second = makeTestAccount('0x2')
const token = makeTestTokenAccount(first)
const holder: Account = { ...first, subAccounts: [token] }
const { currency } = first

function start(accounts: Account[]) {
  const store = createStore()
  store.dispatch(replaceAccounts(accounts))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <MemoryRouter initialEntries={['/market']}>{children}</MemoryRouter>
    </Provider>
  )
  const { result } = renderHook(
    () => ({ ...useNavigateToBuy(), ...useNavigateToSwap(), location: useLocation() }),
    { wrapper },
  )
  return {
    run: (action: (navigation: typeof result.current) => void) => {
      act(() => action(result.current))
      const { pathname, state } = result.current.location
      return { pathname, state }
    },
    offered: () => store.getState().modularDialog.dialogParams?.currencies,
  }
}

it('buys what has a name but no currency yet', () => {
  const { run } = start([])
  expect(run(({ navigateToBuy }) => navigateToBuy(undefined, 'btc'))).toEqual({
    pathname: '/exchange',
    state: { mode: 'onRamp', defaultTicker: 'BTC', returnTo: '/market' },
  })
})

it('takes the only account, for a token that of its parent', () => {
  const { run } = start([holder])
  const state = { mode: 'buy', returnTo: '/market', account: first.id }
  expect(run(({ navigateToBuy }) => navigateToBuy(currency)).state).toEqual({
    ...state,
    currency: currency.id,
  })
})

it('buys a token into the account that it belongs to', () => {
  const { run } = start([holder])
  expect(run(({ navigateToBuy }) => navigateToBuy(token.token)).state).toMatchObject({
    currency: token.token.id,
    account: first.id,
  })
})

it('asks when there is a choice of accounts or currencies', () => {
  const several = start([first, second])
  expect(several.run(({ navigateToBuy }) => navigateToBuy(currency)).pathname).toBe('/market')
  expect(several.offered()).toEqual([currency.id])

  const none = start([])
  const currencyIds = ['a', 'a', '', 'b']
  none.run(({ navigateToBuy }) => navigateToBuy(currency, 'eth', { currencyIds }))
  expect(none.offered()).toEqual(['a', 'b'])
})

it('swaps also into what the user does not hold', () => {
  const { run } = start([])
  expect(run(({ navigateToSwap }) => navigateToSwap(currency))).toEqual({
    pathname: '/swap',
    state: {
      defaultAmountFrom: '0',
      from: '/market',
      defaultCurrency: { toCurrencyId: currency.id },
    },
  })
})

it('a market can be traded when one of its currencies can', () => {
  const offered = new Set(['base'])
  expect(isAvailableOnSwap({ talisoIds: ['ethereum', 'base'] }, offered)).toBe(true)
  expect(isAvailableOnSwap({ talisoIds: [] }, offered)).toBe(false)
  expect(isAvailableOnSwap(undefined, offered)).toBe(false)
})

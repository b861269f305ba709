// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, it } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import {
  type CryptoAssetsStore,
  setCryptoAssetsStore,
} from '#core/crypto-assets/crypto-assets-store.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { MarketItem } from '#core/market/market-api.ts'
import type { Account } from '#core/model/account.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { isAvailableOnSwap } from './availability.ts'
import { useNavigateToBuy, useNavigateToSwap } from './trade-navigation.ts'
import { useMarketTradeActions } from './use-market-trade-actions.ts'

afterEach(cleanup)

const first = makeTestAccount('0x1', { balance: new BigNumber(5) })
const second = makeTestAccount('0x2')
const token = makeTestTokenAccount(first)
const holder: Account = { ...first, subAccounts: [token] }
const { currency } = first

const makeWrapper =
  (store = createStore()) =>
  ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <MemoryRouter initialEntries={['/market']}>{children}</MemoryRouter>
    </Provider>
  )

function start(accounts: Account[]) {
  const store = createStore()
  store.dispatch(replaceAccounts(accounts))
  const { result } = renderHook(
    () => ({ ...useNavigateToBuy(), ...useNavigateToSwap(), location: useLocation() }),
    { wrapper: makeWrapper(store) },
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

it('leads to a token that is looked up first only while nothing else was chosen', async () => {
  const lookups = new Map<string, (found: TokenCurrency | undefined) => void>()
  setCryptoAssetsStore({
    findTokenById: id => new Promise(resolve => lookups.set(id, resolve)),
  } as Partial<CryptoAssetsStore> as CryptoAssetsStore)
  supplyFakeHost({ useSwapCurrencyIds: () => ({ data: ['known', 'unknown'] }) })
  const marketOf = (id: string) => ({ id, talisoIds: [id] }) as MarketItem
  const { result } = renderHook(
    () => ({
      known: useMarketTradeActions({ currency: marketOf('known'), page: 'Page Market' }),
      unknown: useMarketTradeActions({ currency: marketOf('unknown'), page: 'Page Market' }),
      location: useLocation(),
    }),
    { wrapper: makeWrapper() },
  )
  const { known, unknown } = result.current
  const clicks = [known.onSwap(), unknown.onSwap()]
  await act(async () => {
    lookups.get('unknown')?.(undefined)
    lookups.get('known')?.(token.token)
    await Promise.all(clicks)
  })
  expect(result.current.location).toMatchObject({ pathname: '/swap', state: { from: '/market' } })
  expect(result.current.location.state).not.toHaveProperty('defaultCurrency')
})

it('a market can be traded when one of its currencies can', () => {
  const offered = new Set(['base'])
  expect(isAvailableOnSwap({ talisoIds: ['ethereum', 'base'] }, offered)).toBe(true)
  expect(isAvailableOnSwap({ talisoIds: [] }, offered)).toBe(false)
  expect(isAvailableOnSwap(undefined, offered)).toBe(false)
})

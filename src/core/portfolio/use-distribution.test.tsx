// @vitest-environment jsdom
import { configureStore } from '@reduxjs/toolkit'
import { renderHook } from '@testing-library/react'
import { Provider } from 'react-redux'
import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { countervaluesRates } from '#core/countervalues/countervalues.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { type AssetsData, assetsDataApi } from '#core/market/assets-data.ts'
import { useDistribution } from './use-distribution.ts'

const [ethereum, base] = ['ethereum', 'base'].map(getCryptoCurrencyById)
const accounts = [ethereum, base].map((currency, index) =>
  makeTestAccount('0x1', { currency, balance: new BigNumber(index + 1).shiftedBy(18) }),
)
const ether = {
  id: 'ether',
  name: 'Ethereum',
  ticker: 'ETH',
  assetsIds: { ethereum: 'ethereum', base: 'base' },
}
const assets = {
  cryptoAssets: { ether },
  cryptoOrTokenCurrencies: { ethereum, base },
  markets: {},
} as unknown as AssetsData

test.each([
  [[], [3e18]],
  [['ethereum'], [2e18]],
  [['ethereum', 'base'], []],
])('an asset without its currencies %j', async (hiddenIds, amounts) => {
  const store = configureStore({
    reducer: {
      countervalues: countervaluesRates.reducer,
      [assetsDataApi.reducerPath]: assetsDataApi.reducer,
    },
    middleware: defaults => defaults({ serializableCheck: false }).concat(assetsDataApi.middleware),
  })
  const app = { product: 'zvk', version: '1' }
  const request = { currencyIds: ['base', 'ethereum'], ...app }
  await store.dispatch(assetsDataApi.util.upsertQueryData('getAssetData', request, assets))
  const to = findFiatCurrency('USD') as Currency
  const { result } = renderHook(
    () => useDistribution({ accounts, to, hiddenIds, groupBy: 'asset', ...app }),
    { wrapper: ({ children }) => <Provider store={store}>{children}</Provider> },
  )
  expect(result.current.list.map(({ amount }) => amount)).toEqual(amounts)
})

// @vitest-environment jsdom
import { cleanup, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter, Route, Routes } from 'react-router'
import { afterEach, expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import { type AssetsData, assetsDataApi } from '#core/market/assets-data.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { AssetSwapPanel } from './asset-swap-panel.tsx'
import { type EmbeddedSwap, EmbeddedSwapContext } from './embedded-swap.ts'

afterEach(cleanup)

const base = makeTestAccount('0x3', { currency: getCryptoCurrencyById('base') })
const small = makeTestAccount('0x1', { balance: new BigNumber(1) })
const large = makeTestAccount('0x2', { balance: new BigNumber(2) })

const swap: EmbeddedSwap = {
  SwapWebView: ({ initialState }) => <output>{JSON.stringify(initialState ?? null)}</output>,
  SwapWebViewLoader: () => null,
  useSwapManifest: () => ({ manifest: {}, isLoading: false, refresh: () => {} }),
}

/** How the assets service groups the accounts. */
const ether = { id: 'ether', name: 'Ether', ticker: 'ETH', assetsIds: { a: 'ethereum', b: 'base' } }
const assets = {
  cryptoAssets: { ether },
  cryptoOrTokenCurrencies: { ethereum: small.currency, base: base.currency },
  markets: {},
} as unknown as AssetsData

function show(path: string, supplied?: EmbeddedSwap, accounts = [small, large]) {
  const store = createStore()
  store.dispatch(replaceAccounts(accounts))
  const currencyIds = [...new Set(accounts.map(({ currency }) => currency.id))]
  const arg = { currencyIds, product: 'zvk', version: APP_VERSION }
  const { upsertQueryEntries } = assetsDataApi.util
  store.dispatch(upsertQueryEntries([{ endpointName: 'getAssetData', arg, value: assets }]))
  render(
    <I18nextProvider i18n={i18n}>
      <Provider store={store}>
        <EmbeddedSwapContext value={supplied}>
          <MemoryRouter initialEntries={[path]}>
            <Routes>
              <Route path="/asset/*" element={<AssetSwapPanel />} />
            </Routes>
          </MemoryRouter>
        </EmbeddedSwapContext>
      </Provider>
    </I18nextProvider>,
  )
  const shown = screen.queryByRole('status', { hidden: true })?.textContent
  return shown && JSON.parse(shown)
}

it('starts the swap app with the asset of the page and the account that holds most of it', () => {
  expect(show('/asset/ethereum', swap)).toMatchObject({
    from: '/asset/ethereum',
    defaultCurrency: { toCurrencyId: 'ethereum' },
    defaultAccountId: large.id,
  })
  cleanup()
  expect(show('/asset/ethereum', swap, [base])).toMatchObject({ defaultAccountId: base.id })
  cleanup()
  expect(show('/asset/solana', swap)).toBeNull()
})

it('is not there without a swap app', () => {
  expect(show('/asset/ethereum')).toBeUndefined()
})

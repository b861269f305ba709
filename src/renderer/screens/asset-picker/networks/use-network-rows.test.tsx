// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useNetworkRows } from './use-network-rows.tsx'

it('begins with the networks on which the user has accounts', () => {
  const networks = ['arbitrum', 'ethereum', 'base'].map(getCryptoCurrencyById)
  const store = createStore()
  store.dispatch(replaceAccounts([makeTestAccount('0x1')])) // on Ethereum
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>{children}</I18nextProvider>
    </Provider>
  )
  const { result } = renderHook(() => useNetworkRows(networks), { wrapper })
  const ids = result.current.map(({ currency }) => currency.id)
  expect(ids).toEqual(['ethereum', 'arbitrum', 'base'])
})

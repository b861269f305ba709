// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { DEFAULT_DISCOVER_STATE } from '#wallet-api/manifests/discover-state.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { setDiscoverState } from '../manifests/discover.slice.ts'
import { useHandedAccount } from './use-handed-account.ts'

const [last, handed] = [makeTestAccount('0x1'), makeTestAccount('0x2')]
const dapp = { networks: [{ currency: 'ethereum', chainID: 1 }] }
const manifest = { id: 'pool', currencies: '*', dapp } as unknown as KovaAppManifest

it.each([
  ['the page of an account', { accountId: handed.id }, handed],
  ['a link from outside', { isOpenedByLink: true }, last],
])('%s opens a dapp with the right account', (_, state, expected) => {
  const store = createStore()
  store.dispatch(replaceAccounts([last, handed]))
  const currentAccountHist = { pool: getAccountAlias(last.id) }
  store.dispatch(setDiscoverState({ ...DEFAULT_DISCOVER_STATE, currentAccountHist }))
  const inputs = { accountId: getAccountAlias(handed.id) }
  const { result } = renderHook(() => useHandedAccount({ manifest, inputs }), {
    wrapper: ({ children }) => (
      <Provider store={store}>
        <MemoryRouter initialEntries={[{ pathname: '/', state }]}>{children}</MemoryRouter>
      </Provider>
    ),
  })
  expect(result.current).toBe(true)
  expect(store.getState().discover.currentAccountHist.pool).toBe(getAccountAlias(expected.id))
})

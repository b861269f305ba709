// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { RecentTransactionsSection } from './recent-transactions-section.tsx'

supplyFakeHost()
afterEach(cleanup)

const ether = makeTestAccount('0x1')
const token = makeTestTokenAccount(ether)
const hashes = ['a', 'b', 'c', 'd']
const account = {
  ...ether,
  operations: hashes.map(hash => makeTestOperation(ether.id, { hash })),
  subAccounts: [{ ...token, operations: [makeTestOperation(token.id)] }],
}

function Address() {
  const { pathname, search, state } = useLocation()
  return <output>{JSON.stringify([pathname + search, state])}</output>
}

function show(accountIds: string[]) {
  const store = createStore()
  store.dispatch(replaceAccounts([account]))
  render(
    <I18nextProvider i18n={i18n}>
      <Provider store={store}>
        <MemoryRouter>
          <RecentTransactionsSection
            title="Recent"
            accountIds={accountIds}
            trackingPage=""
            trackingCurrencyId=""
            backPath="/asset/ethereum"
            fallback="Nothing yet"
          />
          <Address />
        </MemoryRouter>
      </Provider>
    </I18nextProvider>,
  )
  return screen.queryAllByRole('row').slice(1) // without the header
}

it('shows the newest operations of the named accounts only, and leads to all of them', async () => {
  expect(show([ether.id, token.id])).toHaveLength(3)
  fireEvent.click(screen.getByRole('button', { name: 'Recent' }))
  const aliases = `${getAccountAlias(ether.id)},${getAccountAlias(token.id)}`
  // The rows' families are still loading, and the page changes with them.
  await vi.waitFor(() => {
    const [address, state] = JSON.parse(screen.getByRole('status').textContent)
    expect(new URLSearchParams(address.split('?')[1]).get('accountIds')).toBe(aliases)
    expect(state).toEqual({ historyBackPath: '/asset/ethereum' })
  })
})

it('keeps a token apart from the coins that its account also holds', () => {
  expect(show([token.id])).toHaveLength(1)
})

it('has a word for accounts without a history', () => {
  expect(show([])).toHaveLength(0)
  expect(screen.getByText('Nothing yet')).toBeTruthy()
})

// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { blacklistToken, updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { AccountTokensList } from './classic/account/tokens/account-tokens-list.tsx'
import { AccountsList } from './classic/list/accounts-list.tsx'

supplyFakeHost()
vi.stubGlobal(
  'IntersectionObserver',
  class {
    constructor(report: (entries: { isIntersecting: boolean }[]) => void) {
      report([{ isIntersecting: true }])
    }
    observe() {}
    disconnect() {}
  },
)
afterEach(cleanup)

function show(children: ReactNode) {
  const store = createStore()
  render(
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <StyleProvider selectedPalette="light">
          <MemoryRouter>{children}</MemoryRouter>
        </StyleProvider>
      </I18nextProvider>
    </Provider>,
  )
  return store
}

const ether = makeTestAccount('0x1')
const token = makeTestTokenAccount(ether)
const makeTokens = (count: number) =>
  Array.from({ length: count }, (_, index) => {
    const id = `ethereum/erc20/${index}`
    return {
      ...token,
      id: `${ether.id}+${index}`,
      token: { ...token.token, id, name: `No. ${index}` },
    }
  })

it('hides the accounts that a search does not find, and keeps those with a token that it does', () => {
  const bitcoin = makeTestAccount('xpub', { currency: getCryptoCurrencyById('bitcoin') })
  show(
    <AccountsList
      accounts={[{ ...ether, subAccounts: [token] }, bitcoin]}
      range="day"
      mode="list"
      onAccountClick={() => {}}
    />,
  )
  const search = (text: string) => {
    fireEvent.change(screen.getByRole('textbox'), { target: { value: text } })
    return ['Ethereum 1', 'Bitcoin 1'].filter(
      name => !screen.getByText(name).closest('[style*="display: none"]'),
    )
  }
  expect(search('test token')).toEqual(['Ethereum 1'])
  expect(screen.queryByText('No account matches your search.')).toBeNull()
  expect(search('nobody')).toEqual([])
  expect(screen.getByText('No account matches your search.')).toBeTruthy()
  expect(search('')).toEqual(['Ethereum 1', 'Bitcoin 1'])
})

it('lists empty token accounts until the user hides them', () => {
  const tokens = makeTokens(2).map((token, index) => ({ ...token, balance: new BigNumber(index) }))
  const store = show(
    <AccountsList
      accounts={[{ ...ether, subAccounts: tokens }]}
      range="day"
      mode="list"
      onAccountClick={() => {}}
    />,
  )
  expect(screen.getByText('Show 2 tokens')).toBeTruthy()
  act(() => void store.dispatch(updateSettings({ hideEmptyTokenAccounts: true })))
  fireEvent.click(screen.getByText('Show 1 token'))
  expect(screen.getAllByText(/^No\. /).map(({ textContent }) => textContent)).toEqual(['No. 1'])
})

it('starts a long list of tokens with a few, not counting those that are hidden', async () => {
  // The family's pieces load first.
  const store = await act(async () =>
    show(<AccountTokensList account={{ ...ether, subAccounts: makeTokens(5) }} />),
  )
  await vi.dynamicImportSettled()
  await act(async () => {})
  expect(screen.getAllByText(/^No\. /)).toHaveLength(3)
  fireEvent.click(screen.getByText('Show 5 tokens'))
  expect(screen.getAllByText(/^No\. /)).toHaveLength(5)

  act(() => void store.dispatch(blacklistToken('ethereum/erc20/0')))
  expect(screen.getAllByText(/^No\. /)).toHaveLength(4)
  expect(screen.queryByText(/^Show/)).toBeNull()
})

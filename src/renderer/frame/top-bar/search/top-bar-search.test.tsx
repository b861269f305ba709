// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { Link, MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { setEnv } from '#core/env/env.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { TopBarSearch } from './top-bar-search.tsx'

vi.mock('#renderer/shell/routes/route-table.ts', () => ({ hasScreen: () => true }))
afterEach(cleanup)

function open() {
  const store = createStore()
  store.dispatch(replaceAccounts([makeTestAccount('0x1234567890123456789012345678')]))
  render(
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <MemoryRouter>
          <TopBarSearch />
          <Link to="/market">Market</Link>
        </MemoryRouter>
      </I18nextProvider>
    </Provider>,
  )
  const field = screen.getByRole<HTMLInputElement>('combobox')
  act(() => field.focus())
  fireEvent.click(field)
  return field
}

test('an empty search begins with the user’s own accounts', async () => {
  open()
  expect(await screen.findByText('Your accounts')).toBeTruthy()
  expect(screen.getByText('0x123456...12345678')).toBeTruthy()
})

test('an own address is found without asking anybody for it', async () => {
  setEnv('TALISO_COUNTERVALUES_API', 'https://prices.test')
  const request = vi.fn(async (_address: string | URL | Request) => Response.json([]))
  vi.stubGlobal('fetch', request)
  const field = open()
  const search = (value: string) => fireEvent.change(field, { target: { value } })
  const listAsked = () => request.mock.calls.map(([address]) => String(address)).join()
  search('doge')
  expect(await screen.findByText(/Nothing matches/)).toBeTruthy()
  search('0x1234')
  expect(await screen.findByText('0x123456...12345678')).toBeTruthy()
  expect(screen.queryByText(/Nothing matches/)).toBeNull()
  search('pepper')
  await vi.waitFor(() => expect(listAsked()).toContain('pepper'))
  expect(listAsked()).not.toContain('0x1234')
})

test('Escape closes the panel first, and only then clears what was typed', async () => {
  const field = open()
  fireEvent.change(field, { target: { value: 'ether' } })
  await screen.findByText('Your accounts')
  fireEvent.keyDown(field, { key: 'Escape' })
  expect([field.ariaExpanded ?? field.getAttribute('aria-expanded'), field.value]).toEqual([
    'false',
    'ether',
  ])
  fireEvent.keyDown(field, { key: 'Escape' })
  expect(field.value).toBe('')
})

test('another page begins without what was searched for', () => {
  const field = open()
  fireEvent.change(field, { target: { value: 'ether' } })
  fireEvent.click(screen.getByText('Market'))
  expect(field.value).toBe('')
})

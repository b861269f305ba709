// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { joinRoutes } from '#renderer/shell/routes/route-table.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { NewAccountsSync } from './new-accounts-sync.ts'
import { Screens } from './screens.tsx'

const { sync, faults } = vi.hoisted(() => ({ sync: vi.fn(), faults: [new Error('no coins')] }))
vi.mock('#core/sync/use-bridge-sync.ts', () => ({ useBridgeSyncDispatch: () => sync }))
vi.mock(import('#renderer/shell/routes/route-table.ts'), async importOriginal => {
  const original = await importOriginal()
  const Market = () => {
    if (faults.length > 0) throw faults[0]
    return 'Coins'
  }
  const routes = { '/market': async () => ({ default: Market }) }
  const table = original.joinRoutes([routes])
  return { ...original, findRoute: address => table.find(({ path }) => path === address) }
})

supplyFakeHost()
afterEach(cleanup)

async function draw(children: ReactNode, store = createStore(), path = '/') {
  await act(async () =>
    render(
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <MemoryRouter initialEntries={[path]}>{children}</MemoryRouter>
        </I18nextProvider>
      </Provider>,
    ),
  )
  return store
}

it('shows the page of a route, lets the user try again when it fails, and says when there is none', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  await draw(<Screens />, undefined, '/market')
  faults.length = 0
  await act(async () => fireEvent.click(screen.getByText('Try again')))
  expect(screen.getByText('Coins')).toBeTruthy()
  cleanup()

  await draw(<Screens />, undefined, '/nonsense')
  expect(screen.getByText('Page not found')).toBeTruthy()

  const load = () => Promise.reject()
  expect(() => joinRoutes([{ '/a': load }, { '/a': load }])).toThrow('two rooms have a page')
})

it('synchronises new accounts once', async () => {
  const [old, first, second] = ['0x1', '0x2', '0x3'].map(address => makeTestAccount(address))
  const store = createStore()
  const show = (...accounts: unknown[]) =>
    act(async () => void store.dispatch(replaceAccounts(accounts as never)))
  await show(old)
  await draw(<NewAccountsSync priority={2} />, store)
  await show(old, first, second)
  await show(first, second)
  await show(first, second, old)
  expect(sync.mock.calls).toEqual([
    [
      {
        type: 'SYNC_SOME_ACCOUNTS',
        accountIds: [first?.id, second?.id],
        priority: 2,
        reason: 'sync-new-accounts',
      },
    ],
  ])
})

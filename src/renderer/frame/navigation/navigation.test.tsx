// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation, useNavigate } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { SCROLL_TO_TOP_EVENT } from '#design/older/utility-layout/scroll-to-top-event.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { getActiveEntry } from '#renderer/shell/routes/side-bar-routes.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { MainSideBar } from './main-side-bar.tsx'
import { usePageArrival } from './use-page-arrival.ts'
import { useUsbTroubleshootingRoute } from './use-usb-troubleshooting-route.ts'

const { track } = vi.hoisted(() => ({ track: vi.fn() }))
vi.mock(import('#core/analytics/track.ts'), async load => ({ ...(await load()), track }))
vi.mock('#renderer/shell/routes/route-table.ts', () => ({
  hasScreen: (path: string) => ['/', '/cryptos', '/swap'].includes(path),
}))

const windowWidth = window.innerWidth
afterEach(() => {
  cleanup()
  window.innerWidth = windowWidth
})

function SideBarWithHelp() {
  useUsbTroubleshootingRoute()
  return (
    <>
      <MainSideBar />
      <output>{useLocation().pathname}</output>
    </>
  )
}

const shownPath = () => screen.getByRole('status').textContent

async function draw(store = createStore()) {
  startFakeMainProcess()
  await act(async () =>
    render(
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <MemoryRouter>
            <SideBarWithHelp />
          </MemoryRouter>
        </I18nextProvider>
      </Provider>,
    ),
  )
  const change = (action: Parameters<typeof store.dispatch>[0]) =>
    act(async () => void store.dispatch(action))
  return { store, change }
}

it.each([
  ['/', 'home'],
  ['/cryptos', 'accounts'],
  ['/account/one/two', 'accounts'],
  ['/swap/history', 'swap'],
  ['/platform/app?returnTo=%2Fpaytab', 'paytab'],
  ['/platform/app', ''],
  ['/card/app', 'card'],
  ['/market', ''],
])('%s belongs to the entry "%s"', (address, entry) => {
  const [pathname = '', search = ''] = address.split('?')
  expect(getActiveEntry({ pathname, search }, true)).toBe(entry)
})

it('leads to the rooms that exist, and home again to the top of the page', async () => {
  const scroll = vi.fn()
  window.addEventListener(SCROLL_TO_TOP_EVENT, scroll)
  const { change } = await draw()
  const choose = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
  expect(screen.queryByText('Earn')).toBeNull()

  choose('Home')
  expect(scroll).toHaveBeenCalledOnce()
  choose('Accounts')
  expect(shownPath()).toBe('/')
  await change(replaceAccounts([makeTestAccount('0x1')] as never))
  choose('Accounts')
  expect(shownPath()).toBe('/cryptos')
  expect(screen.getByRole('button', { current: 'page' }).textContent).toBe('Accounts')
  expect(track.mock.calls.map(([, properties]) => properties)).toEqual([
    { entry: '/portfolio', page: '/', flagged: false },
    { entry: 'accounts', page: '/', flagged: false },
  ])
})

it('opens again with the window what it has closed with it, but not what the user chose', async () => {
  const resize = (width: number) =>
    act(async () => {
      window.innerWidth = width
      window.dispatchEvent(new Event('resize'))
    })
  window.innerWidth = 1400
  const { store } = await draw()
  const isCollapsed = () => store.getState().settings.sidebarCollapsed
  await resize(1250)
  expect(isCollapsed()).toBe(true)
  // As after a lock.
  cleanup()
  await draw(store)
  await resize(1251)
  expect(isCollapsed()).toBe(false)

  await resize(1000)
  fireEvent.click(screen.getByRole('button', { name: 'Expand the side bar' }))
  fireEvent.click(screen.getByRole('button', { name: 'Collapse the side bar' }))
  await resize(1400)
  expect(isCollapsed()).toBe(true)
})

it('shows no label of what the user pointed at before the bar was folded', async () => {
  window.innerWidth = 1400
  await draw()
  const entry = screen.getByRole('button', { name: 'Home' })
  fireEvent.focus(entry)
  fireEvent.blur(entry)
  fireEvent.click(screen.getByRole('button', { name: 'Collapse the side bar' }))
  expect(screen.queryByRole('tooltip')).toBeNull()
})

it('shows the USB help while it is wanted, and ends it when the user leaves', async () => {
  const { store, change } = await draw()
  await change(updateSettings({ usbTroubleshootingIndex: 2 }))
  expect(shownPath()).toBe('/USBTroubleshooting')
  fireEvent.click(screen.getByRole('button', { name: 'Home' }))
  expect(shownPath()).toBe('/')
  expect(store.getState().settings.usbTroubleshootingIndex).toBeNull()
})

function Pages() {
  usePageArrival()
  const { pathname } = useLocation()
  const navigate = useNavigate()
  return (
    <>
      <button type="button" onClick={() => navigate('/b')}>
        Next
      </button>
      <main>{pathname === '/' ? <h1>First page</h1> : <h1>Second page</h1>}</main>
    </>
  )
}

it('names the window after the page, whose heading takes the focus from where it was left', async () => {
  document.title = 'Wallet'
  const { unmount } = render(
    <MemoryRouter>
      <Pages />
    </MemoryRouter>,
  )
  expect(document.title).toBe('First page – Wallet')
  expect(document.activeElement).toBe(document.body)
  screen.getByText('Next').focus()
  fireEvent.click(screen.getByText('Next'))
  await vi.waitFor(() => expect(document.title).toBe('Second page – Wallet'))
  expect(document.activeElement?.textContent).toBe('Second page')
  unmount() // as when the wallet is locked
  expect(document.title).toBe('Wallet')
})

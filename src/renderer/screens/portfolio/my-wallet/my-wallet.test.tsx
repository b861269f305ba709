// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { preloadParts } from '#renderer/shell/loading/lazy-part.ts'
import { isLockedSelector, setHasPassword } from '#renderer/shell/store/application.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { findUpsellModel } from './backup-hub/upsell-model.ts'
import { MyWallet } from './my-wallet.tsx'

const { screens, openURL } = vi.hoisted(() => ({ screens: new Set<string>(), openURL: vi.fn() }))
vi.mock('#renderer/shell/routes/route-table.ts', () => ({
  hasScreen: (path: string) => screens.has(path),
}))
vi.mock('#renderer/shell/websites/open-url.ts', () => ({ openURL }))

beforeAll(preloadParts)

let store: AppStore
beforeEach(() => {
  startFakeMainProcess()
  store = createStore()
  render(
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <MemoryRouter>
          <MyWallet />
          <Address />
        </MemoryRouter>
      </I18nextProvider>
    </Provider>,
  )
})
afterEach(() => {
  cleanup()
  screens.clear()
})

const Address = () => <output>{useLocation().pathname}</output>
const press = (name: string | RegExp) =>
  act(async () => screen.getByRole('button', { name }).click())
const isOpen = () => screen.queryByRole('dialog') !== null

it('leads to the password, and locks once there is one', async () => {
  await press('My wallet')
  await press(/^Set a password/)
  expect(store.getState().modals.MODAL_PASSWORD?.isOpened).toBe(true)
  expect(isOpen()).toBe(false)

  act(() => void store.dispatch(setHasPassword(true)))
  await press('My wallet')
  expect(screen.getByRole('button', { name: /^Change or remove password/ })).toBeTruthy()
  await press(/^Lock now/)
  expect(isLockedSelector(store.getState())).toBe(true)
})

it('names only places that there are', async () => {
  await press('My wallet')
  expect(screen.queryByRole('button', { name: 'settings' })).toBeNull()
  expect(screen.queryByRole('button', { name: /^My device/ })).toBeNull()
  await press('My wallet')

  for (const path of ['/settings', '/settings/help', '/manager']) screens.add(path)
  await press('My wallet')
  expect(screen.getByRole('button', { name: /^My device/ })).toBeTruthy()
  await press('Help')
  expect(screen.getByRole('status').textContent).toBe('/settings/help')
  expect(isOpen()).toBe(false)
})

it('shows the owner of a small device the way to one that can use the backup card', async () => {
  setEnv('SHOP_URL', 'https://shop.test')
  for (const key of ['restovaServicesDesktop', 'zvwBackupHub', 'largeScreenUpsell'] as const)
    act(() => void store.dispatch(setOverride({ key, value: { enabled: true } })))
  act(() => void store.dispatch(updateSettings({ devicesModelList: ['pelloB'] })))

  await press('My wallet')
  await press('Back up your wallet')
  await press(/^Drusk/)
  const url = new URL(openURL.mock.lastCall?.[0])
  expect(url.origin + url.pathname).toBe('https://shop.test/pages/taliso-pello-upgrade-program')
  expect(Object.fromEntries(url.searchParams)).toEqual({
    utm_source: 'taliso_wallet_desktop',
    utm_medium: 'in_app_placements',
    utm_campaign: 'pello_upgrade_program',
    utm_content: 'backups_cta',
  })

  await press('My wallet')
  expect(screen.getByRole('heading').textContent).toBe('My wallet')
})

it.each([
  [['pelloA', 'tavro'], 'pelloA', undefined],
  [['pelloB', 'pelloC'], 'pelloC', 'pelloC'],
  [['pelloB'], 'umbra', 'pelloB'],
  [[], undefined, undefined],
])('someone who had %j, last %s, outgrows %s', (seen, last, expected) => {
  expect(findUpsellModel(seen, last)).toBe(expected)
})

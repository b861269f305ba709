// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { NEVER } from 'rxjs'
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { setEnv } from '#core/env/env.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { ModalHost } from '#renderer/shell/modals/modal-host.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { addDevice } from '#renderer/shell/store/devices.slice.ts'
import { isModalOpened, openModal } from '#renderer/shell/store/modals.slice.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'

afterEach(cleanup)

// Modals load when they open, which takes a while the first time.

const showModals = (store: AppStore) =>
  act(async () =>
    render(
      <Provider store={store}>
        <SceneSurroundings scheme="light">
          <ModalHost />
        </SceneSurroundings>
      </Provider>,
    ),
  )

it('connects a device for an embedded app', async () => {
  setEnv('MOCK', '1')
  const onResult = vi.fn()
  const store = createStore()
  store.dispatch(updateSettings({ hasCompletedOnboarding: true }))
  store.dispatch(openModal('MODAL_CONNECT_DEVICE', { onResult }))
  await showModals(store)
  await expect
    .poll(() => onResult.mock.lastCall?.[0])
    .toMatchObject({ appAndVersion: { name: 'OSMAR' } })
  expect(isModalOpened(store.getState(), 'MODAL_CONNECT_DEVICE')).toBe(false)
  setEnv('MOCK', '')
})

it('does not begin an exchange on a device whose support has ended', async () => {
  const rule = { supportEndDate: '2020-01-01', flows: ['swap'], currencyNames: ['Ethereum'] }
  KovaConfig.setAllOverrides({ config_device_deprecation: { pelloA: rule } })
  const store = createStore()
  store.dispatch(updateSettings({ hasCompletedOnboarding: true }))
  store.dispatch(addDevice({ deviceId: '', modelId: 'pelloA', wired: true }))
  store.dispatch(
    openModal('MODAL_PLATFORM_EXCHANGE_START', {
      exchangeType: 0,
      exchange: { fromAccount: makeTestAccount('0x1') },
      startExchange: () => NEVER,
    }),
  )
  await showModals(store)
  expect(await screen.findByText(/no longer works with Ethereum/)).toBeTruthy()
  KovaConfig.setAllOverrides({})
})

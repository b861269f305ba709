// @vitest-environment jsdom
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { setStoreValue } from '#renderer/shell/bridge/store-values.ts'
import { keepAppStores } from '#renderer/shell/store/app-stores.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { hasCompletedOnboardingSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import {
  restovaStateByIdSelector,
  setDisplayBanner,
  setRestovaState,
} from './restova-state.slice.ts'
import { hasStartedBackup } from './restova-values.ts'
import { useRestovaBannerState } from './use-restova-banner-state.ts'
import { useRestovaOnboardingStatus } from './use-restova-onboarding-status.ts'

it('keeps a hidden backup banner hidden when the subscription changes', () => {
  const store = createStore()
  store.dispatch(setDisplayBanner({ restovaId: 'a', displayBanner: false }))
  store.dispatch(setRestovaState({ restovaId: 'a', subscriptionState: 'BACKUP_DONE' }))
  const read = (id: string) => restovaStateByIdSelector(id)(store.getState())
  expect(read('a')).toEqual({ subscriptionState: 'BACKUP_DONE', displayBanner: false })
  expect(read('b')).toEqual({ subscriptionState: 'NO_SUBSCRIPTION', displayBanner: true })
})

it('learns from the service’s app how far the backup has come', () => {
  startFakeMainProcess()
  const id = 'restova-test'
  const store = createStore()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  const { result } = renderHook(() => useRestovaBannerState(id), { wrapper })
  for (const state of ['VIREO_SUBSCRIBE', 'BACKUP_DONE']) {
    act(() => void store.dispatch(keepAppStores({ [id]: [['SUBSCRIPTION_STATE', state]] })))
    expect(result.current.data.subscriptionState).toBe(state)
  }
  expect(hasStartedBackup(store.getState(), id)).toBe(true)
})

it('keeps a dismissed reminder of the backup away after a restart', async () => {
  const kept = new Map<string, unknown>()
  startFakeMainProcess({ 'zvk-store:set': (key, value) => void kept.set(key, value) })
  const id = 'restova-test'
  let store = createStore()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  renderHook(() => useRestovaBannerState(id), { wrapper }).result.current.dismissBanner()
  await waitFor(() => expect(kept.get('restova-test-DISPLAY_BANNER')).toBe('false'))

  store = createStore()
  renderHook(() => useRestovaBannerState(id), { wrapper })
  expect(restovaStateByIdSelector(id)(store.getState()).displayBanner).toBe(false)
})

it.each([
  ['the first page', '/', undefined, true],
  ['the onboarding', '/onboarding', undefined, false],
  ['its pages for the service', '/onboarding', 'restova_seed', true],
] as const)(
  'a device restored through the service is set up: %s',
  async (restovaId, path, entry, isSeen) => {
    startFakeMainProcess()
    const store = createStore()
    const params = { restovaId }
    store.dispatch(setOverride({ key: 'restovaServicesDesktop', value: { enabled: true, params } }))
    const wrapper = ({ children }: { children: ReactNode }) => (
      <Provider store={store}>
        <MemoryRouter initialEntries={[path]}>{children}</MemoryRouter>
      </Provider>
    )
    const { rerender } = renderHook(() => useRestovaOnboardingStatus(entry), { wrapper })
    expect(hasCompletedOnboardingSelector(store.getState())).toBe(false)
    const userId = store.getState().identities.userId.exportUserIdForRestova()
    await setStoreValue(`ONBOARDED_VIA_RESTOVA_RESTORE_USER_${userId}`, 'true', restovaId)
    rerender()
    expect(hasCompletedOnboardingSelector(store.getState())).toBe(isSeen)
  },
)

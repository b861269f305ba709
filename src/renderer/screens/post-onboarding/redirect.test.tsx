// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { addDevice } from '#renderer/shell/store/devices.slice.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import type { SettingsState } from '#renderer/shell/store/settings/settings-state.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { useRedirectAfterOnboarding } from './use-redirect-after-onboarding.ts'

afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

const restova = {
  enabled: true,
  params: {
    restovaId: 'restova-test',
    onboardingCompleted: { restoreURI: 'talisokova://restova/restova-prod?redirectTo=restore' },
  },
}

type Case = { modelId: DeviceModelId; online?: boolean; settings?: Partial<SettingsState> }

async function finishOnboarding({ modelId, online = true, settings = {} }: Case) {
  startFakeMainProcess()
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(online)
  const store = createStore()
  const upsell = { enabled: true, params: { deviceIds: ['tavro', 'pelloB'] } }
  store.dispatch(setOverride({ key: 'restovaServicesDesktop', value: restova }))
  store.dispatch(setOverride({ key: 'restovaUpsellPostOnboarding', value: upsell }))
  store.dispatch(addDevice({ deviceId: 'a', modelId, wired: true }))
  store.dispatch(updateSettings(settings))

  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <MemoryRouter initialEntries={['/onboarding']}>{children}</MemoryRouter>
    </Provider>
  )
  const { result } = renderHook(
    () => ({ redirect: useRedirectAfterOnboarding(), location: useLocation() }),
    { wrapper },
  )
  const onDone = vi.fn()
  const isRedirected = await act(async () => {
    const answer = result.current.redirect(onDone)
    await new Promise(resolve => setTimeout(resolve, 5))
    return answer
  })
  expect(onDone).toHaveBeenCalledTimes(isRedirected ? 1 : 0)
  const { pathname, search } = result.current.location
  return { isRedirected, path: pathname + search }
}

it.each<[name: string, Case, path: string]>([
  [
    'the offer for touchscreens',
    { modelId: 'tavro' },
    '/restova/restova-test?redirectTo=upsell&source=zvk-onboarding-24',
  ],
  [
    'the page for how the device was set up',
    { modelId: 'pelloB', settings: { onboardingUseCase: 'recovery-phrase' } },
    '/restova/restova-test?redirectTo=restore',
  ],
  ['the portfolio without a fitting page', { modelId: 'pelloB' }, '/'],
  ['the portfolio while offline', { modelId: 'tavro', online: false }, '/'],
  ['the portfolio when the device has no next steps', { modelId: 'pelloA' }, '/'],
])('leads on to %s', async (_, situation, path) => {
  const result = await finishOnboarding(situation)
  expect(result.isRedirected).toBe(true)
  expect(result.path).toContain(path)
})

it('stays when everything has been offered before', async () => {
  const settings = { hasBeenUpsoldRestova: true, hasRedirectedToPostOnboarding: true }
  const result = await finishOnboarding({ modelId: 'tavro', settings })
  expect(result).toEqual({ isRedirected: false, path: '/onboarding' })
})

// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation } from 'react-router'
import { expect, it, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { questionAsked } from '#renderer/engagement/at-start/start-question.slice.ts'
import { findDueQuestion } from '#renderer/engagement/at-start/start-questions.tsx'
import { PostOnboardingServices } from '#renderer/screens/post-onboarding/post-onboarding-services.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { addDevice } from '#renderer/shell/store/devices.slice.ts'
import { importSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { useFinishOnboarding } from './use-finish-onboarding.ts'

it('gives a second device its next steps, and asks for consent again', async () => {
  startFakeMainProcess()
  setEnv('ANALYTICS_API_URL', 'https://analytics.test')
  setEnv('ANALYTICS_WRITE_KEY', 'key')
  const device = { deviceId: 'a', modelId: 'tavro', wired: true } as const
  const store = createStore()
  const { settings } = store.getState()
  const flag = { enabled: true, params: { entryPoints: ['Onboarding'] } }
  store.dispatch(setOverride({ key: 'zvkAnalyticsOptInPrompt', value: flag }))
  store.dispatch(
    importSettings({
      ...settings,
      hasCompletedOnboarding: true,
      hasRedirectedToPostOnboarding: true,
      analyticsOptInPromptAnswered: true,
    }),
  )
  store.dispatch(questionAsked('releaseTour'))
  store.dispatch(addDevice(device))

  const { result } = renderHook(
    () => ({ ...useFinishOnboarding(), path: useLocation().pathname }),
    {
      wrapper: ({ children }) => (
        <Provider store={store}>
          <MemoryRouter initialEntries={['/onboarding']}>
            <PostOnboardingServices>{children}</PostOnboardingServices>
          </MemoryRouter>
        </Provider>
      ),
    },
  )
  await act(async () => {
    result.current.recordOnboarding(device)
    result.current.leaveOnboarding()
  })
  await vi.waitFor(() => expect(result.current.path).toBe('/post-onboarding'))
  const state = store.getState()
  expect(state.startQuestion.asked).toBeNull()
  expect(findDueQuestion(state)).toBe('consentAfterOnboarding')
})

// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { expect, it, vi } from 'vitest'
import { setAnalyticsClient } from '#core/analytics/analytics-hub.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { AnalyticsOptInScreen } from './analytics-opt-in-screen.tsx'

it('takes one choice out of two, and Escape for a way back, not for an answer', async () => {
  const reported: unknown[] = []
  setAnalyticsClient({
    track: async (name, { button, toggle }) => void reported.push(button ?? toggle ?? name),
    log() {},
  })
  const store = createStore()
  const onDone = vi.fn()
  render(
    <I18nextProvider i18n={i18n}>
      <Provider store={store}>
        <AnalyticsOptInScreen onDone={onDone} />
      </Provider>
    </I18nextProvider>,
  )
  const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
  press('Choose what to share')
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(screen.queryByRole('switch')).toBeNull()
  expect(onDone).not.toHaveBeenCalled()

  press('Choose what to share')
  fireEvent.click(screen.getByRole('switch', { name: 'Personal recommendations' }))
  press('Confirm')
  expect(onDone).toHaveBeenCalledOnce()
  expect(store.getState().settings).toMatchObject({
    shareAnalytics: false,
    sharePersonalized: true,
    analyticsOptInPromptAnswered: true,
    analyticsConsentRecord: { privacyPolicyVersion: '1.0' },
  })
  const preferences = ['Set preferences', 'Analytics Opt In Screen Preferences']
  const choice = ['Personalised Recommendations', 'Confirm']
  await waitFor(() =>
    expect(reported).toEqual([...preferences, 'Close', ...preferences, ...choice]),
  )
})

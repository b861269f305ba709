// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { expect, it, vi } from 'vitest'
import { setAnalyticsClient, setAnalyticsEnabledGetter } from '#core/analytics/analytics-hub.ts'
import { setEnv } from '#core/env/env.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { analyticsConsentSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { AnalyticsConsentDialog } from './analytics-consent-dialog.tsx'

it('counts a yes, which is the first thing that may be counted', async () => {
  setEnv('ANALYTICS_API_URL', 'https://analytics.test')
  setEnv('ANALYTICS_WRITE_KEY', 'key')
  const store = createStore()
  store.dispatch(setOverride({ key: 'analyticsOptIn', value: { enabled: true } }))
  store.dispatch(updateSettings({ shareAnalytics: false }))
  setAnalyticsEnabledGetter(() => analyticsConsentSelector(store.getState()))
  const buttons: unknown[] = []
  setAnalyticsClient({
    track: async (_name, { button }) => void (button && buttons.push(button)),
    log() {},
  })
  const onDone = vi.fn()
  render(
    <I18nextProvider i18n={i18n}>
      <Provider store={store}>
        <AnalyticsConsentDialog onDone={onDone} />
      </Provider>
    </I18nextProvider>,
  )
  fireEvent.click(await screen.findByRole('button', { name: 'Accept all' }))
  expect(onDone).toHaveBeenCalledOnce()
  await vi.waitFor(() => expect(buttons).toEqual(['Accept']))
})

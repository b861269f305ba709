// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter, Route, Routes } from 'react-router'
import { afterEach, expect, test } from 'vitest'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import RestovaPage from './restova-page.tsx'

afterEach(cleanup)

test('owners of nothing but the smallest device learn that it is too small, and go back', async () => {
  const store = createStore()
  store.dispatch(updateSettings({ devicesModelList: ['pelloA'] }))
  const state = { from: { pathname: '/accounts', search: '' } }
  render(
    <I18nextProvider i18n={i18n}>
      <Provider store={store}>
        <MemoryRouter initialEntries={[{ pathname: '/restova/restova-prod', state, key: 'a' }]}>
          <Routes>
            <Route path="/restova/:appId" element={<RestovaPage />} />
            <Route path="/accounts" element="All accounts" />
          </Routes>
        </MemoryRouter>
      </Provider>
    </I18nextProvider>,
  )
  const dismiss = i18n.t('largeScreenUpsellModal.restovaTrigger.dismiss')
  ;(await screen.findByText(dismiss)).click()
  await waitFor(() => expect(document.body.textContent).toContain('All accounts'))
})

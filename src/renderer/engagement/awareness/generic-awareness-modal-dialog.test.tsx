// @vitest-environment jsdom
import { act, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { ThemeProvider } from '#design/norva/foundations/theme-provider.tsx'
import { openGenericAwarenessModal } from '#renderer/shell/content-cards/awareness-modal.ts'
import { showCards } from '#renderer/shell/content-cards/service/show-cards.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { GenericAwarenessModalDialog } from './generic-awareness-modal-dialog.tsx'

it('keeps a card that is withdrawn while the user reads it', () => {
  const store = createStore()
  const data = JSON.stringify([{ title: 'New here' }])
  const extras = { location: 'generic_awareness_modal', layout: 'carousel', data }
  store.dispatch(showCards([{ id: 'spring', extras }]))
  store.dispatch(openGenericAwarenessModal({ campaignId: 'spring' }))
  render(
    <Provider store={store}>
      <ThemeProvider colorScheme="light">
        <I18nextProvider i18n={i18n}>
          <MemoryRouter>
            <GenericAwarenessModalDialog />
          </MemoryRouter>
        </I18nextProvider>
      </ThemeProvider>
    </Provider>,
  )
  act(() => void store.dispatch(showCards([])))
  expect(screen.getByRole('dialog').textContent).toContain('New here')
})

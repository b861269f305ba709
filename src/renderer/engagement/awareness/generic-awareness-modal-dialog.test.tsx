// @vitest-environment jsdom
import { act, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation } from 'react-router'
import { expect, it } from 'vitest'
import { ThemeProvider } from '#design/norva/foundations/theme-provider.tsx'
import { showCards } from '#renderer/shell/content-cards/service/show-cards.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { GenericAwarenessModalDialog } from './generic-awareness-modal-dialog.tsx'

const Address = () => <output>{useLocation().search}</output>

it('opens the card of a link once, and keeps it while the user reads it', () => {
  const store = createStore()
  const data = JSON.stringify([{ title: 'New here' }])
  const extras = { location: 'generic_awareness_modal', layout: 'carousel', data }
  store.dispatch(showCards([{ id: 'spring', extras }]))
  render(
    <Provider store={store}>
      <ThemeProvider colorScheme="light">
        <I18nextProvider i18n={i18n}>
          <MemoryRouter initialEntries={['/?campaign=spring&a=1']}>
            <Address />
            <GenericAwarenessModalDialog />
          </MemoryRouter>
        </I18nextProvider>
      </ThemeProvider>
    </Provider>,
  )
  expect(document.querySelector('output')?.textContent).toBe('?a=1')
  act(() => void store.dispatch(showCards([])))
  expect(screen.getByRole('dialog').textContent).toContain('New here')
})

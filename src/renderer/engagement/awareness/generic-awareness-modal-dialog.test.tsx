// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, it } from 'vitest'
import { ThemeProvider } from '#design/norva/foundations/theme-provider.tsx'
import { isGenericAwarenessModalOpen } from '#renderer/shell/content-cards/awareness-modal.ts'
import { showCards } from '#renderer/shell/content-cards/service/show-cards.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { GenericAwarenessModalDialog } from './generic-awareness-modal-dialog.tsx'

afterEach(cleanup)

const Address = () => <output>{useLocation().search}</output>

function openLink(extras: Record<string, string>) {
  const store = createStore()
  const card = { location: 'generic_awareness_modal', ...extras }
  store.dispatch(showCards([{ id: 'spring', extras: card }]))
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
  return store
}

it('opens the card of a link once, and keeps it while the user reads it', () => {
  const store = openLink({ layout: 'carousel', data: JSON.stringify([{ title: 'New here' }]) })
  act(() => void store.dispatch(showCards([])))
  expect(screen.getByRole('dialog').textContent).toContain('New here')
})

it('opens no empty window for a card that it cannot draw', () => {
  const store = openLink({ layout: 'hologram', title: 'New here' })
  expect(screen.queryByRole('dialog')).toBeNull()
  expect(isGenericAwarenessModalOpen(store.getState())).toBe(false)
})

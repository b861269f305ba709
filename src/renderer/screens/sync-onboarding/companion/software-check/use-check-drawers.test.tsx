// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { DrawerProvider } from '#renderer/shell/drawer/drawer-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useCheckDrawers } from './use-check-drawers.tsx'
import type { SoftwareCheckPhase } from './use-software-check.ts'

supplyFakeHost()
beforeEach(() => {
  document.body.innerHTML = '<div id="modals"></div>'
})
afterEach(cleanup)

function Check({ phase }: { phase: SoftwareCheckPhase }) {
  const isRunning = phase.name === 'checking'
  const check = { phase, isRunning, restart: () => {}, goOn: () => {} }
  const leave = useCheckDrawers(check, 'tavro')
  return (
    <button type="button" onClick={leave}>
      Finish later
    </button>
  )
}

test('the question whether to stop the check gives way to what the check finds', async () => {
  const store = createStore()
  const draw = (phase: SoftwareCheckPhase) => (
    <I18nextProvider i18n={i18n}>
      <Provider store={store}>
        <StyleProvider selectedPalette="light">
          <MemoryRouter>
            <DrawerProvider>
              <Check phase={phase} />
            </DrawerProvider>
          </MemoryRouter>
        </StyleProvider>
      </Provider>
    </I18nextProvider>
  )
  const page = render(draw({ name: 'checking' }))
  fireEvent.click(screen.getByText('Finish later'))
  await screen.findByText('Go on with the check')

  const error = Object.assign(new Error(), { name: 'CounterfeitDevice' })
  await act(async () => page.rerender(draw({ name: 'failed', error })))
  await screen.findByText(/is not genuine/)
  expect(screen.queryByText('Go on with the check')).toBeNull()
})

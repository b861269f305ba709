// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { HashRouter, useLocation, useNavigate } from 'react-router'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { NavigationGuard } from './navigation-guard.tsx'

supplyFakeHost()
beforeEach(() => {
  document.body.innerHTML = '<div id="modals"></div>'
})
afterEach(cleanup)

let navigate: ReturnType<typeof useNavigate>

function Page({ when, noModal }: { when: boolean; noModal: boolean }) {
  navigate = useNavigate()
  return (
    <>
      <output>{useLocation().pathname}</output>
      <NavigationGuard when={when} noModal={noModal} confirmText="Stay" cancelText="Leave" />
    </>
  )
}

const shownPath = () => screen.getByRole('status', { hidden: true }).textContent
const press = async (name: string) => fireEvent.click(await screen.findByText(name))

let historySteps = 0
// Before the guard, which lets nobody else hear of a step that it takes back.
window.addEventListener('popstate', () => (historySteps += 1), true)

/** A step in the window's history comes a moment later, and is taken back. */
async function go(to: string | number) {
  const before = historySteps
  await act(async () => navigate(to as string))
  if (typeof to === 'number') await waitFor(() => expect(historySteps).toBe(before + 2))
}

async function open(noModal = false) {
  const store = createStore()
  const draw = (when: boolean) => (
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <StyleProvider selectedPalette="light">
          <HashRouter>
            <Page when={when} noModal={noModal} />
          </HashRouter>
        </StyleProvider>
      </I18nextProvider>
    </Provider>
  )
  const page = render(draw(false))
  await go('/first')
  await go('/manager')
  page.rerender(draw(true))
  return { store, end: () => page.rerender(draw(false)) }
}

test.each([
  ['a link', '/other', '/other'],
  ['a step back', -1, '/first'],
])('asks before %s, and keeps to the answer', async (_, to, target) => {
  const { store } = await open()
  const { length } = window.history
  expect(store.getState().application.navigationLocked).toBe(true)
  await go(to)
  expect(shownPath()).toBe('/manager')
  expect(window.location.hash).toBe('#/manager')
  await press('Stay')
  expect(shownPath()).toBe('/manager')

  await go(to)
  expect(window.history.length).toBe(length)
  await press('Leave')
  await waitFor(() => expect(shownPath()).toBe(target))
})

test('may say no without a question, and lets everything through once it is over', async () => {
  const { store, end } = await open(true)
  await go(-1)
  await go('/other')
  expect(shownPath()).toBe('/manager')
  expect(screen.queryByText('Stay')).toBeNull()
  end()
  expect(store.getState().application.navigationLocked).toBe(false)
  await go('/other')
  expect(shownPath()).toBe('/other')
})

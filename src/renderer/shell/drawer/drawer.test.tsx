// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useContext } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { AnalyticsDrawerContext } from '#design/host/analytics-drawer.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { DrawerContext, type DrawerState, setDrawer } from './drawer.ts'
import { DrawerProvider } from './drawer-provider.tsx'

supplyFakeHost()

let state: DrawerState
let analytics: {
  analyticsDrawerName?: string | undefined
  setAnalyticsDrawerName(name: string): void
}

function Probe() {
  state = useContext(DrawerContext).state
  analytics = useContext(AnalyticsDrawerContext)
  return null
}

const Greeting = ({ name }: { name: string }) => `Hello ${name}`

beforeEach(() => {
  const layers = document.createElement('div')
  layers.id = 'modals'
  document.body.append(layers)
})
afterEach(() => {
  cleanup()
  document.body.replaceChildren()
})

it('shows what any code asks for, each time afresh, until someone closes it', async () => {
  setDrawer(Greeting, { name: 'nobody' })
  render(
    <I18nextProvider i18n={i18n}>
      <Provider store={createStore()}>
        <StyleProvider selectedPalette="light">
          <DrawerProvider>
            <Probe />
          </DrawerProvider>
        </StyleProvider>
      </Provider>
    </I18nextProvider>,
  )
  expect(state.open).toBe(false)

  await act(async () => setDrawer(Greeting, { name: 'Ada' }))
  const first = state
  expect(await screen.findByText('Hello Ada')).toBeTruthy()
  await act(async () => analytics.setAnalyticsDrawerName('greeting'))

  await act(async () => setDrawer(Greeting, { name: 'Ada' }, { title: 'Greeting' }))
  expect(state.id).not.toBe(first.id)
  expect(analytics.analyticsDrawerName).toBeUndefined()

  await act(async () => fireEvent.click(screen.getByLabelText('Close')))
  expect(state).toMatchObject({ open: false, Component: undefined, props: null, options: {} })
})

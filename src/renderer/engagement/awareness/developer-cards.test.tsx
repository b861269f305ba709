// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import {
  awarenessModalCardSelector,
  setGenericAwarenessModalContentCards,
} from '#renderer/shell/content-cards/awareness-modal.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import {
  recordContentCardDismissal,
  setDeveloperMode,
} from '#renderer/shell/store/settings/settings.slice.ts'
import { useDeveloperCards } from './use-developer-cards.ts'

const KEY = 'taliso-kova-desktop.devGenericAwarenessModalCards'
const texts = {
  title: 'a',
  subtitle: '',
  imageUrlLight: '',
  imageUrlDark: '',
  primaryButtonLabel: '',
  primaryButtonLink: '',
}
const prompt = {
  id: 'app_start_1',
  layout: 'prompt',
  ...texts,
  secondaryButtonLabel: '',
  secondaryButtonLink: '',
}
const carousel = { id: 'c', layout: 'carousel', isReady: true, data: [texts] }

it('keeps the usable cards of a developer, who alone sees them', async () => {
  localStorage.setItem(KEY, JSON.stringify([carousel, prompt, { ...prompt, title: 1 }]))
  vi.resetModules()
  const tools = await import('./developer-cards.ts')
  expect(tools.listDevAwarenessCards()).toEqual([prompt]) // a slide lacks its label

  const store = createStore()
  const shown = () => awarenessModalCardSelector(store.getState())?.id
  store.dispatch(tools.injectAppStartAwarenessCards())
  expect(shown()).toBeUndefined()

  store.dispatch(setDeveloperMode(true))
  store.dispatch(recordContentCardDismissal({ id: prompt.id, timestamp: 1 }))
  store.dispatch(tools.injectAppStartAwarenessCards())
  expect(shown()).toBeUndefined()
  store.dispatch(tools.restoreDismissedAwarenessCards())
  expect(shown()).toBe(prompt.id)

  tools.clearDevAwarenessCards()
  expect(localStorage.getItem(KEY)).toBeNull()
})

it('leaves a service’s campaigns to a developer who made no cards', () => {
  const store = createStore()
  const campaigns = [{ id: 'spring', layout: 'prompt' }]
  store.dispatch(setDeveloperMode(true))
  store.dispatch(setGenericAwarenessModalContentCards(campaigns))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <MemoryRouter>{children}</MemoryRouter>
    </Provider>
  )
  renderHook(useDeveloperCards, { wrapper })
  expect(store.getState().genericAwarenessModal.contentCards).toEqual(campaigns)
})

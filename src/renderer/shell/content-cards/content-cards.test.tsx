// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { useLocation } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setAnalyticsClient, setAnalyticsEnabledGetter } from '#core/analytics/analytics-hub.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import {
  recordContentCardDismissal,
  updateSettings,
} from '#renderer/shell/store/settings/settings.slice.ts'
import {
  awarenessModalCardByCampaignSelector,
  awarenessModalCardSelector,
  dismissedAwarenessIdsSelector,
  setGenericAwarenessModalContentCards,
} from './awareness-modal.slice.ts'
import {
  closeGenericAwarenessModal,
  isGenericAwarenessModalOpen,
  openGenericAwarenessModal,
} from './awareness-modal.ts'
import { toSmallSquareCards } from './category-cards.ts'
import { ContentCardImpressionObserver } from './content-card-impression-observer.tsx'
import { ContentCardsLocation } from './content-cards-location.tsx'
import {
  type CategoryCard,
  type ContentCard,
  setCategoriesCards,
  setDesktopCards,
} from './dynamic-content.slice.ts'
import { type EngagementService, setEngagementService } from './service/engagement-service.ts'
import { findCategories } from './use-categories-for-location.ts'

const category: CategoryCard = {
  id: 'devices',
  categoryId: 'alwayson',
  location: 'portfolio',
  cardsType: 'small_square',
  cardsLayout: 'carousel',
  isDismissable: true,
}
const makeCard = (title: string, extras: Record<string, string> = {}): ContentCard => ({
  id: title,
  extras: { categoryId: 'alwayson', type: 'small_square', title, ...extras },
})

let scrollTo: (ratio: number) => void
vi.stubGlobal(
  'IntersectionObserver',
  class {
    constructor(onChange: (entries: { intersectionRatio: number }[]) => void) {
      scrollTo = ratio => onChange([{ intersectionRatio: ratio }])
    }
    observe() {}
    disconnect() {}
  },
)

let store: AppStore
let events: [name: string, properties: Record<string, unknown>][]
let told: string[]
beforeEach(() => {
  store = createStore()
  events = []
  told = []
  setAnalyticsClient({ track: (...event) => void events.push(event), log: () => {} })
  setAnalyticsEnabledGetter(() => true)
  const tell = (what: string) => (card: ContentCard) => told.push(`${what} ${card.id}`) > 0
  const service: EngagementService = {
    recordImpression: tell('saw'),
    recordClick: tell('opened'),
    recordDismissal: tell('dismissed'),
  }
  setEngagementService(service)
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const draw = (children: ReactNode) =>
  render(
    <Provider store={store}>
      <SceneSurroundings scheme="light">{children}</SceneSurroundings>
    </Provider>,
  )

it('shows a category once, as its first card says, and leaves out those without small cards', () => {
  const categories = [
    { ...category, order: 2 },
    { ...category, id: 'first', order: 1 },
    { ...category, id: 'grid', categoryId: 'offers', cardsLayout: 'grid' },
    { ...category, id: 'elsewhere', categoryId: 'more', location: 'action' },
  ]
  const cards = [makeCard('Tavro'), makeCard('Offer', { categoryId: 'offers' })]
  expect(findCategories('portfolio', categories, cards)).toEqual([
    { category: categories[1], cards: [cards[0]] },
  ])
})

it('reads what a campaign has written on its cards', () => {
  const cards = toSmallSquareCards(category, [
    makeCard('Kyra', { order: '2', filledMedia: 'yes', mediaType: 'hologram' }),
    makeCard('Tavro', { order: '1', filledMedia: '1', link: 'talisokova://market?a=1' }),
    makeCard('Big', { type: 'medium_square' }),
    makeCard(''),
  ])
  expect(cards).toMatchObject([
    { id: 'Tavro', filledMedia: true, link: 'talisokova://market?a=1&deeplinkLocation=portfolio' },
    { id: 'Kyra', filledMedia: false, mediaType: undefined },
  ])
})

const Address = () => useLocation().pathname

it.each([true, false])('opens and dismisses cards, with consent: %s', async hasConsent => {
  store.dispatch(updateSettings({ shareAnalytics: hasConsent, devicesModelList: ['pelloC'] }))
  store.dispatch(setCategoriesCards([category]))
  const links = ['taliso-kova://market', 'taliso-kova:/market', 'taliso-kova:market']
  const cards = ['Tavro', 'Kyra', 'Mirel'].map((title, order) =>
    makeCard(title, { link: links[order] ?? '', order: String(order) }),
  )
  store.dispatch(setDesktopCards(cards))
  const { container } = draw(
    <>
      <ContentCardsLocation locationId="portfolio" />
      <Address />
    </>,
  )
  fireEvent.click(screen.getByRole('button', { name: 'Kyra' }))
  expect(container.textContent).toContain('/market')
  fireEvent.click(screen.getAllByRole('button', { name: 'Dismiss' })[0] as HTMLElement)
  expect(screen.queryByText('Tavro')).toBeNull()
  fireEvent.click(screen.getByText('Close all'))
  expect(container.textContent).toBe('/market')

  const dismissed = Object.keys(store.getState().settings.dismissedContentCards)
  const ids = ['Tavro', 'Kyra', 'Mirel']
  expect(dismissed).toEqual(hasConsent ? [] : ids)
  expect(told).toEqual(hasConsent ? ['opened Kyra', ...ids.map(id => `dismissed ${id}`)] : [])
  await expect
    .poll(() => events.at(-1)?.[1])
    .toMatchObject({
      button: 'close all',
      deviceModel: 'tpc',
      platform: 'zvw',
    })
  expect(events.map(([name]) => name)).toEqual(
    hasConsent
      ? ['contentcard_clicked', 'contentcard_dismissed', 'button_clicked']
      : ['button_clicked'],
  )
})

const giveCards = () =>
  store.dispatch(setDesktopCards([{ ...makeCard('Tavro'), expiresAt: new Date(5000) }]))

function drawObserved() {
  giveCards()
  draw(
    <ContentCardImpressionObserver id="Tavro" location="portfolio" displayedPosition={1}>
      A card
    </ContentCardImpressionObserver>,
  )
}

it('reports a card that comes into view, each time once', async () => {
  store.dispatch(updateSettings({ shareAnalytics: true }))
  drawObserved()
  for (const ratio of [0.5, 0.6, 0.85, 0.7, 0.9, 0.3, 0.6]) scrollTo(ratio)
  act(() => void giveCards()) // anew, and still in view
  scrollTo(0.6)
  await expect
    .poll(() => events.map(([name]) => name))
    .toEqual([
      'contentcard_impression',
      'container_impression',
      'container_impression',
      'contentcard_impression',
    ])
  expect(told).toEqual(['saw Tavro', 'saw Tavro'])
})

it('without consent keeps to itself what was looked at for two seconds', async () => {
  vi.useFakeTimers()
  store.dispatch(updateSettings({ shareAnalytics: false }))
  drawObserved()
  scrollTo(0.9)
  const seen = () => store.getState().settings.anonymousUserNotifications
  act(() => vi.advanceTimersByTime(1900))
  expect(seen()).toEqual({})
  act(() => vi.advanceTimersByTime(100))
  expect(seen()).toEqual({ Tavro: 5000 })
  expect(told).toEqual([])
})

it.each([
  ['APP_START_spring', { 'app_start-winter': 1, APP_START_spring: expect.any(Number) }, []],
  ['spring', { 'app_start-winter': 1 }, ['spring']],
])('closing the campaign %s for good leaves %j', (id, dismissed, cards) => {
  store.dispatch(updateSettings({ dismissedContentCards: { 'app_start-winter': 1 } }))
  store.dispatch(setGenericAwarenessModalContentCards([{ id, layout: 'hero' }]))
  store.dispatch(openGenericAwarenessModal({ campaignId: 'unknown' }))
  expect(isGenericAwarenessModalOpen(store.getState())).toBe(false)
  store.dispatch(openGenericAwarenessModal({ campaignId: id }))
  expect(isGenericAwarenessModalOpen(store.getState())).toBe(true)
  store.dispatch(closeGenericAwarenessModal({ dismissAppStart: true }))
  expect(isGenericAwarenessModalOpen(store.getState())).toBe(false)
  expect(store.getState().settings.dismissedContentCards).toEqual(dismissed)
  expect(store.getState().genericAwarenessModal.contentCards.map(({ id }) => id)).toEqual(cards)
})

it('shows no card that the user has dismissed', () => {
  const cards = ['App_Start_1', 'offer'].map(id => ({ id, layout: 'Prompt' }))
  const pick = (campaign: string) =>
    awarenessModalCardByCampaignSelector(store.getState())(campaign)
  store.dispatch(setGenericAwarenessModalContentCards(cards))
  expect(awarenessModalCardSelector(store.getState())).toBe(cards[0])
  expect(pick('offer')).toBe(cards[1])
  for (const id of ['offer', 'APP_START_0', 'elsewhere', 'App_Start_1'])
    store.dispatch(recordContentCardDismissal({ id, timestamp: 1 }))
  expect(awarenessModalCardSelector(store.getState())).toBeUndefined()
  expect(pick('offer')).toBeUndefined()
  expect(dismissedAwarenessIdsSelector(store.getState())).toEqual([
    'APP_START_0',
    'App_Start_1',
    'offer',
  ])
})

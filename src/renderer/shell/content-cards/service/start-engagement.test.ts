import { expect, it, vi } from 'vitest'
import { createStore } from '#renderer/shell/store/create-store.ts'
import {
  recordContentCardDismissal,
  setShareAnalytics,
} from '#renderer/shell/store/settings/settings.slice.ts'
import { awarenessModalCardSelector } from '../awareness-modal.slice.ts'
import type { ContentCard } from '../dynamic-content.slice.ts'
import { type EngagementOptions, recordClick } from './engagement-service.ts'
import { startEngagement } from './start-engagement.ts'

const card = (id: string, extras: Record<string, string>): ContentCard => ({ id, extras })
const cards = [
  card('second', { location: 'portfolio', order: '2' }),
  card('first', { location: 'portfolio', order: '1', platform: 'desktop' }),
  card('phone', { location: 'portfolio', platform: 'mobile' }),
  card('dismissed', { location: 'portfolio' }),
  card('group', { type: 'category', location: 'portfolio', categoryId: 'a' }),
  card('child', { type: 'small_square', categoryId: 'a', location: 'portfolio' }),
  card('news', { location: 'notification_center' }),
  card('x1', { location: 'generic_awareness_modal', campaign: 'app_start_1', data: '[{"a"' }),
]

it('asks for cards once the user agrees, puts each in its place, and stops when they no longer do', async () => {
  const store = createStore()
  store.dispatch(recordContentCardDismissal({ id: 'dismissed', timestamp: 1 }))
  const known = () => true
  const service = { recordImpression: known, recordClick: known, recordDismissal: known }
  const connect = vi.fn(async ({ onCards }: EngagementOptions) => {
    onCards(cards)
    return service
  })
  startEngagement(store, connect)
  expect(connect).not.toHaveBeenCalled()

  store.dispatch(setShareAnalytics(true))
  await vi.waitFor(() => expect(recordClick(card('first', {}))).toBe(true))
  const { portfolioCards, categoriesCards, notificationsCards } = store.getState().dynamicContent
  const idsOf = (list: { id: string }[]) => list.map(({ id }) => id)
  expect(idsOf(portfolioCards)).toEqual(['first', 'second'])
  expect(idsOf(categoriesCards)).toEqual(['group'])
  expect(idsOf(notificationsCards)).toEqual(['news'])
  expect(awarenessModalCardSelector(store.getState())).toMatchObject({
    id: 'app_start_1',
    data: [],
  })

  connect.mockReturnValue(new Promise(() => {})) // a service that does not answer
  for (const isSharing of [false, true, false]) store.dispatch(setShareAnalytics(isSharing))
  expect(connect.mock.calls.map(([{ signal }]) => signal.aborted)).toEqual([true, true])
  expect(recordClick(card('first', {}))).toBe(false)

  // Cards that were on their way stay out; those that are there stay.
  connect.mock.calls[0]?.[0].onCards([card('late', { location: 'portfolio' })])
  expect(idsOf(store.getState().dynamicContent.portfolioCards)).toEqual(['first', 'second'])
})

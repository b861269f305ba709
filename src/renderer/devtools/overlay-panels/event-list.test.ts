import { expect, test } from 'vitest'
import type { AnalyticsEvent } from '#core/analytics/analytics-hub.ts'
import { addEvent, type ListedEvent, listShownEvents } from './event-list.ts'

const event = (eventName: string, time: number): AnalyticsEvent => ({
  eventName,
  eventProperties: {},
  eventPropertiesWithoutExtra: {},
  date: new Date(time),
  deliveryStatus: 'enqueued',
})
const list = (...events: AnalyticsEvent[]) => events.reduce<ListedEvent[]>(addEvent, [])

test('the list keeps the last 40 events, and their numbers', () => {
  const ids = list(...Array.from({ length: 41 }, () => event('Page', 0))).map(({ id }) => id)
  expect([ids[0], ids.at(-1), ids.length]).toEqual([2, 41, 40])
})

test('events of the newest moment stand out, whatever is hidden', () => {
  const events = list(
    event('A', 0),
    event('B', 1),
    event('C', 1000),
    event('SyncRefreshClick', 9000),
  )
  const read = (hides: boolean) =>
    listShownEvents(events, hides).map(({ event, isLast }) => [event.eventName, isLast])
  expect(read(true)).toEqual([
    ['C', true],
    ['B', true],
    ['A', false],
  ])
  expect(read(false)[0]).toEqual(['SyncRefreshClick', true])
})

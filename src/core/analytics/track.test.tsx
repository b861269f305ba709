// @vitest-environment jsdom
import { cleanup, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  type AnalyticsEvent,
  analyticsEvents,
  setAnalyticsClient,
  setAnalyticsEnabledGetter,
  setAnalyticsEnrichmentProvider,
  setAnalyticsPropertyFilter,
} from './analytics-hub.ts'
import { getCurrentRouteName, page, setCurrentRouteName, track } from './track.ts'
import { Track, TrackPage } from './track-components.tsx'

const client = { track: vi.fn(), log: vi.fn() }

function sentEvents(): AnalyticsEvent[] {
  const events: AnalyticsEvent[] = []
  analyticsEvents.subscribe(event => events.push(event)).unsubscribe()
  return events
}

beforeEach(() => {
  client.track.mockReset()
  setAnalyticsClient(client)
  setAnalyticsEnabledGetter(() => true)
  setAnalyticsEnrichmentProvider(() => ({ os: 'linux' }))
  setAnalyticsPropertyFilter(properties => properties)
  setCurrentRouteName('')
})
afterEach(cleanup)

test('sends without consent only what is mandatory', async () => {
  setAnalyticsEnabledGetter(() => false)
  await track('click')
  await track('answer', {}, { mandatory: true })
  expect(client.track.mock.calls.map(([name]) => name)).toEqual(['answer'])
})

test('names the current page unless the event names one', async () => {
  setCurrentRouteName('Page Market')
  await track('click', { button: 'buy' })
  await track('click', { page: 'Modal' })
  await track('failed', new TypeError('no'))
  expect(client.track.mock.calls.map(([, properties]) => properties)).toEqual([
    { os: 'linux', page: 'Page Market', button: 'buy' },
    { os: 'linux', page: 'Modal' },
    { os: 'linux', page: 'Page Market', error: { name: 'TypeError', message: 'no' } },
  ])
})

test('a page view has the page before it as its source', async () => {
  const options = { updateRoutes: true, refreshSource: true }
  await page({ category: 'Portfolio' }, options)
  await page({ category: 'Accounts', name: 'List', props: { a: 1 } }, options)
  expect(client.track).toHaveBeenLastCalledWith('Page Accounts List', {
    os: 'linux',
    a: 1,
    source: 'Page Portfolio',
  })
  await page({ category: 'Overlay' }, { updateRoutes: true })
  expect(getCurrentRouteName()).toBe('Page Accounts List')
})

test.each<[string, () => void]>([
  ['enqueued', () => undefined],
  ['skipped_no_client', () => setAnalyticsClient(undefined)],
  ['failed_tracking', () => client.track.mockRejectedValue(new Error('offline'))],
  [
    'failed_filter',
    () =>
      setAnalyticsPropertyFilter(() => {
        throw new Error('forbidden')
      }),
  ],
])('records that an event was %s', async (status, arrange) => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  arrange()
  await track('click', { secret: 1 })
  expect(sentEvents().at(-1)).toMatchObject({ eventName: 'click', deliveryStatus: status })
  if (status === 'failed_filter') expect(sentEvents().at(-1)?.eventProperties).toEqual({})
})

test('components report mounting, changes and unmounting once each', async () => {
  vi.useFakeTimers()
  const scene = (step: number) => (
    <>
      <TrackPage category="Send" step={{ step }} />
      <Track event="step" onUpdate step={step} />
      <Track event="closed" onUnmount />
      <Track event="opened" onMount />
    </>
  )
  const { rerender, unmount } = render(scene(1))
  rerender(scene(1))
  rerender(scene(2))
  unmount()
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  const names = client.track.mock.calls.map(([name]) => name)
  expect(names).toEqual(['Page Send', 'opened', 'Page Send', 'step', 'closed'])
})

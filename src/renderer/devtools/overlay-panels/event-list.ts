import { useEffect, useState } from 'react'
import { type AnalyticsEvent, analyticsEvents } from '#core/analytics/analytics-hub.ts'

const MOST_EVENTS = 40
/** Milliseconds between events that belong to one moment. */
const ONE_MOMENT = 1000

export type ListedEvent = AnalyticsEvent & { id: number }

export const addEvent = (events: ListedEvent[], event: AnalyticsEvent): ListedEvent[] =>
  [...events, { ...event, id: (events.at(-1)?.id ?? 0) + 1 }].slice(-MOST_EVENTS)

export function useAnalyticsEvents(): ListedEvent[] {
  const [events, setEvents] = useState<ListedEvent[]>([])
  useEffect(() => {
    setEvents([])
    const subscription = analyticsEvents.subscribe(event =>
      setEvents(events => addEvent(events, event)),
    )
    return () => subscription.unsubscribe()
  }, [])
  return events
}

/** The newest first; `isLast` are those of the newest moment. */
export function listShownEvents(events: ListedEvent[], hidesSyncEvents: boolean) {
  const shown = events.filter(({ eventName }) => !hidesSyncEvents || !eventName.startsWith('Sync'))
  const newest = shown.at(-1)?.date.getTime() ?? 0
  return shown
    .map(event => ({ event, isLast: Math.abs(newest - event.date.getTime()) < ONE_MOMENT }))
    .reverse()
}

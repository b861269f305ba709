import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { track } from '#core/analytics/track.ts'
import { ALWAYS_ON_CATEGORY_ID } from '../category-cards.ts'

export const CONTENT_CARD_EVENTS = {
  Impression: 'contentcard_impression',
  Clicked: 'contentcard_clicked',
  Dismissed: 'contentcard_dismissed',
} as const
export type ContentCardEvent = (typeof CONTENT_CARD_EVENTS)[keyof typeof CONTENT_CARD_EVENTS]

type Extras = Record<string, unknown>

export function trackContentCardEvent(
  event: ContentCardEvent,
  properties: AnalyticsProperties,
): void {
  void track(event, normalizeDisplayedPosition(properties))
}

export function normalizeDisplayedPosition<Properties extends AnalyticsProperties>(
  properties: Properties,
): AnalyticsProperties {
  const { displayedPosition, ...rest } = properties
  return Number.isFinite(displayedPosition) ? { ...rest, displayedPosition } : rest
}

/** What a campaign says about its card, as properties of an event. */
export function normalizeContentCardExtras(extras: Extras = {}): AnalyticsProperties {
  const { displayedPosition: _, order, ...rest } = extras
  const place = Number.parseInt(String(order), 10)
  return Number.isNaN(place) ? rest : { ...rest, order: place }
}

type TrackedCard = { cardExtras?: Extras; categoryExtras?: Extras; categoryLocation?: string }

export function buildContentCardTrackingProperties(card: TrackedCard): AnalyticsProperties {
  const { cardExtras = {}, categoryExtras = {}, categoryLocation } = card
  const normalized = normalizeContentCardExtras(cardExtras)
  const { canvas_name, canvas_step_name, location: cardLocation, ...rest } = normalized
  const isAlwaysOn = cardExtras.categoryId === ALWAYS_ON_CATEGORY_ID
  const location =
    categoryLocation ?? (isAlwaysOn ? 'top_wallet' : (categoryExtras.location ?? cardLocation))
  return {
    ...rest,
    page: location,
    location,
    canvas_name: canvas_name ?? categoryExtras.canvas_name,
    canvas_step_name,
  }
}

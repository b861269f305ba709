import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import type { ContentCard } from '../dynamic-content.slice.ts'

/**
 * What the engagement service is told about its own cards. Each answers false when the service does
 * not know the card. A click on a card without an address counts under the card's id.
 */
export type EngagementService = {
  recordImpression(card: ContentCard): boolean
  recordClick(card: ContentCard): boolean
  recordDismissal(card: ContentCard): boolean
}

export type EngagementOptions = {
  userId: string
  /** Aborted once the user no longer agrees, maybe before the service has answered. */
  signal: AbortSignal
  /** Takes the cards whenever they change. */
  onCards(cards: ContentCard[]): void
}

const settingsSchema = z.union([
  z.object({ apiKey: z.string().min(1), baseUrl: z.string().min(1) }),
  z.object({ cardsUrl: z.url() }),
])

/** Where this deployment has its cards from; undefined where it has none. */
export function getEngagementSettings(): z.infer<typeof settingsSchema> | undefined {
  return settingsSchema.safeParse(getEnv('ENGAGEMENT_CLIENT')).data
}

const silent: EngagementService = {
  recordImpression: () => false,
  recordClick: () => false,
  recordDismissal: () => false,
}

let running = silent

/** Whoever starts the service hands it over here, and stops it by handing over nothing. */
export function setEngagementService(service?: EngagementService): void {
  running = service ?? silent
}

export const recordImpression = (card: ContentCard) => running.recordImpression(card)
export const recordClick = (card: ContentCard) => running.recordClick(card)
export const recordDismissal = (card: ContentCard) => running.recordDismissal(card)

/** A campaign's card as the engagement service gives it. Its layout decides what else it holds. */
export type AwarenessCard = { id: string; layout: string; [field: string]: unknown }

/** By card id, when the user dismissed it. */
type Dismissals = Record<string, unknown>

/** Cards that may show by themselves when the application starts. */
export function isAppStartEvent(id: string): boolean {
  return id.toLowerCase().startsWith('app_start')
}

/** Ids of dismissed cards that could otherwise show: of these cards, and for the start. */
export function getRelevantDismissedIds(cards: AwarenessCard[], dismissed: Dismissals): string[] {
  const cardIds = new Set(cards.map(({ id }) => id))
  return Object.keys(dismissed)
    .filter(id => cardIds.has(id) || isAppStartEvent(id))
    .sort()
}

export function filterOutDismissedCards(cards: AwarenessCard[], ids: string[]): AwarenessCard[] {
  return cards.filter(({ id }) => !ids.includes(id))
}

/** The card of a campaign, which bears its id, or else the one for the start. */
export function pickAwarenessCampaignCard(
  cards: AwarenessCard[],
  campaignId?: string,
): AwarenessCard | undefined {
  return cards.find(({ id }) => (campaignId ? id === campaignId : isAppStartEvent(id)))
}

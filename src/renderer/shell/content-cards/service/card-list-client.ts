import { z } from 'zod'
import { network } from '#core/network/network.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import {
  recordContentCardDismissal,
  setAnonymousUserNotifications,
} from '#renderer/shell/store/settings/settings.slice.ts'
import type { EngagementOptions, EngagementService } from './engagement-service.ts'

const date = z.coerce.date().nullish()
const listSchema = z.array(
  z.object({
    id: z.string(),
    created: date,
    expiresAt: date,
    url: z.string().optional(),
    extras: z.record(z.string(), z.string()).default({}),
  }),
)

/** A list that anybody can serve. Nobody there wants to know anything: the settings remember it. */
export async function connectCardList(
  { cardsUrl }: { cardsUrl: string },
  { signal, onCards }: EngagementOptions,
  { dispatch, getState }: AppStore,
): Promise<EngagementService> {
  const { data } = await network({ url: cardsUrl, signal })
  const seen = getState().settings.anonymousUserNotifications
  const cards = listSchema.parse(data)
  onCards(
    cards.map(({ url, ...card }) => ({
      ...card,
      created: card.created ?? null,
      expiresAt: card.expiresAt ?? null,
      viewed: Object.hasOwn(seen, card.id),
      ...(url && { url }),
    })),
  )

  const isKnown = ({ id }: { id: string }) => cards.some(card => card.id === id)
  return {
    recordImpression(card) {
      if (!isKnown(card)) return false
      dispatch(setAnonymousUserNotifications({ notifications: { [card.id]: Date.now() } }))
      return true
    },
    recordClick: isKnown,
    recordDismissal(card) {
      if (!isKnown(card)) return false
      dispatch(recordContentCardDismissal({ id: card.id, timestamp: Date.now() }))
      return true
    },
  }
}

import type { Card } from '@braze/web-sdk'
import { appLogger } from '#core/log/app-logger.ts'
import type { ContentCard } from '../dynamic-content.slice.ts'
import type { EngagementOptions, EngagementService } from './engagement-service.ts'

type Settings = { apiKey: string; baseUrl: string }

export async function connectBraze(
  { apiKey, baseUrl }: Settings,
  { userId, signal, onCards }: EngagementOptions,
): Promise<EngagementService | undefined> {
  const braze = await import('@braze/web-sdk')
  if (signal.aborted) return undefined
  signal.addEventListener('abort', () => braze.disableSDK())
  /** The service takes back only its own objects. */
  const known = new Map<string, Card & { url?: string }>()

  braze.enableSDK() // a withdrawn consent has switched it off
  braze.initialize(apiKey, {
    baseUrl,
    noCookies: true,
    allowUserSuppliedJavascript: false,
    disablePushTokenMaintenance: true,
    manageServiceWorkerExternally: true,
  })
  braze.subscribeToContentCardsUpdates(({ cards }) => {
    known.clear()
    for (const card of cards) if (card.id && !card.isControl) known.set(card.id, card)
    onCards([...known.values()].map(toContentCard))
  })
  braze.changeUser(userId)
  braze.openSession()
  await new Promise<void>(resolve =>
    braze.requestContentCardsRefresh(resolve, () => {
      appLogger.warn('the content cards are out of reach')
      resolve()
    }),
  )

  const tell = (record: (card: Card) => boolean) => (card: ContentCard) => {
    const own = known.get(card.id)
    return own !== undefined && record(own)
  }
  return {
    recordImpression: tell(card => braze.logContentCardImpressions([card])),
    recordClick: tell(card => {
      const clicked: Card & { url?: string } = card
      clicked.url ??= String(card.id)
      return braze.logContentCardClick(clicked)
    }),
    recordDismissal: tell(braze.logCardDismissal),
  }
}

type Texts = { url?: string; title?: string; description?: string; imageUrl?: string }

/** What a campaign writes into the card itself is found among its extras, too. */
function toContentCard(card: Card & Texts): ContentCard {
  const { id = '', viewed, updated, expiresAt, extras, url, title, description, imageUrl } = card
  const own = { title, description, image: imageUrl, link: url }
  return {
    id,
    viewed,
    created: updated,
    expiresAt,
    ...(url && { url }),
    extras: { ...pickTexts(own), ...extras },
  }
}

const pickTexts = (fields: Record<string, string | undefined>) =>
  Object.fromEntries(Object.entries(fields).flatMap(([name, text]) => (text ? [[name, text]] : [])))

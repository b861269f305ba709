import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { getCurrentRouteName, track } from '#core/analytics/track.ts'
import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'
import { setAnonymousUserNotifications } from '#renderer/shell/store/settings/settings.slice.ts'
import {
  analyticsConsentSelector,
  anonymousUserNotificationsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { type ContentCard, desktopCardsSelector } from './dynamic-content.slice.ts'
import {
  CONTENT_CARD_EVENTS,
  normalizeContentCardExtras,
  trackContentCardEvent,
} from './service/card-tracking.ts'
import { recordImpression } from './service/engagement-service.ts'

export type ContentCardImpressionObserverProps = {
  /** Of the service's card behind the one that is shown. */
  id: string
  /** For the event, as is the position. */
  additionalProps?: Record<string, unknown> | undefined
  displayedPosition?: number | undefined
  location?: string | undefined
  className?: string
  children: ReactNode
}

/** More than half of a card counts as seen, most of it as seen together with its surroundings. */
const HALF = 0.5 + Number.EPSILON
const MOST = 0.8
/** In milliseconds: a card that only flies by was not seen. */
const LOOK = 2000

/** Notes when the user sees a card. */
export function ContentCardImpressionObserver(props: ContentCardImpressionObserverProps) {
  const { id, additionalProps, displayedPosition, location, className, children } = props
  const box = useRef<HTMLDivElement>(null)
  const dispatch = useAppDispatch()
  const card = useAppSelector(state => desktopCardsSelector(state).find(card => card.id === id))
  const hasConsent = useAppSelector(analyticsConsentSelector)

  const noteHalf = useEffectEvent(() => {
    if (!card) return
    recordImpression(card)
    const properties = { id, ...normalizeContentCardExtras(card.extras), ...additionalProps }
    trackContentCardEvent(CONTENT_CARD_EVENTS.Impression, { ...properties, displayedPosition })
  })
  const noteMost = useEffectEvent(() => {
    if (location) void track('container_impression', { page: getCurrentRouteName(), location })
  })

  const noteLook = useEffectEvent(() => card && dispatch(rememberView(card)))

  // The service may give all cards anew, which makes none of them new to the user.
  const isKnown = card !== undefined
  useEffect(() => {
    if (!isKnown || !box.current) return
    let look: ReturnType<typeof setTimeout> | undefined
    const stop = observeCrossings(box.current, {
      [HALF]: () => {
        if (hasConsent) noteHalf()
        else look ??= setTimeout(() => noteLook(), LOOK)
      },
      [MOST]: () => hasConsent && noteMost(),
    })
    return () => {
      stop()
      clearTimeout(look)
    }
  }, [isKnown, hasConsent])

  return (
    <div ref={box} className={className}>
      {children}
    </div>
  )
}

/** Calls for each share of the element that comes into view, once until it has left that range. */
function observeCrossings(element: Element, effects: Record<number, () => void>): () => void {
  const thresholds = Object.keys(effects).map(Number)
  const crossed = new Set<number>()
  const observer = new IntersectionObserver(
    entries => {
      const ratio = entries.at(-1)?.intersectionRatio ?? 0
      for (const threshold of thresholds) {
        if (ratio < threshold) crossed.delete(threshold)
        else if (!crossed.has(threshold)) {
          crossed.add(threshold)
          effects[threshold]?.()
        }
      }
    },
    { threshold: thresholds },
  )
  observer.observe(element)
  return () => observer.disconnect()
}

/** Keeps until when the card runs, so that it can be forgotten after that. */
function rememberView({ id, expiresAt }: ContentCard): AppThunk {
  return (dispatch, getState) => {
    const end = expiresAt?.getTime() ?? Date.now()
    if (anonymousUserNotificationsSelector(getState())[id] === end) return
    dispatch(setAnonymousUserNotifications({ notifications: { [id]: end } }))
  }
}

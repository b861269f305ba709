import { selectUserId } from '#core/identities/identities.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { startAppListening } from '#renderer/shell/store/listeners.ts'
import type { AppStore, RendererState } from '#renderer/shell/store/renderer-state.ts'
import { analyticsConsentSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { cardsLoaded } from '../dynamic-content.slice.ts'
import {
  type EngagementOptions,
  type EngagementService,
  getEngagementSettings,
  setEngagementService,
} from './engagement-service.ts'
import { showCards } from './show-cards.ts'

type Connect = (
  options: EngagementOptions,
  store: AppStore,
) => Promise<EngagementService | undefined>

/** Cards come once the user agrees. When they no longer do, the service hears nothing more. */
export function startEngagement(store: AppStore, connect: Connect = connectEngagement): void {
  let running: AbortController | undefined

  startAppListening({
    predicate: (_action, now, before) =>
      analyticsConsentSelector(now) !== analyticsConsentSelector(before),
    effect: follow,
  })
  follow()

  function follow(): void {
    running?.abort()
    setEngagementService()
    if (!analyticsConsentSelector(store.getState())) return
    running = new AbortController()
    void start(running.signal)
  }

  async function start(signal: AbortSignal): Promise<void> {
    try {
      const userId = selectUserId(store.getState()).exportUserIdForAnalytics()
      const onCards: EngagementOptions['onCards'] = cards => {
        // An answer on its way may still come after the user has changed their mind.
        if (!signal.aborted) store.dispatch(showCards(cards))
      }
      const service = await connect({ userId, signal, onCards }, store)
      if (!signal.aborted) setEngagementService(service)
    } catch (error) {
      appLogger.warn('the content cards are out of reach', error)
    } finally {
      store.dispatch(cardsLoaded())
    }
  }
}

async function connectEngagement(options: EngagementOptions, store: AppStore) {
  const settings = getEngagementSettings()
  if (!settings) return undefined
  if ('cardsUrl' in settings) {
    const { connectCardList } = await import('./card-list-client.ts')
    return connectCardList(settings, options, store)
  }
  const { connectBraze } = await import('./braze-client.ts')
  return connectBraze(settings, options)
}

/** Cards may still be on their way, among them one for the start. */
export function areCardsAwaited(state: RendererState): boolean {
  const isExpected = analyticsConsentSelector(state) && getEngagementSettings() !== undefined
  return isExpected && !state.dynamicContent.areCardsLoaded
}

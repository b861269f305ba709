import type { AwarenessCard } from '#renderer/shell/content-cards/awareness-cards.ts'
import {
  getRelevantDismissedIds,
  isAppStartEvent,
} from '#renderer/shell/content-cards/awareness-cards.ts'
import { setGenericAwarenessModalContentCards } from '#renderer/shell/content-cards/awareness-modal.slice.ts'
import { openGenericAwarenessModal } from '#renderer/shell/content-cards/awareness-modal.ts'
import type { AppThunk, RendererState } from '#renderer/shell/store/renderer-state.ts'
import { clearDismissedContentCards } from '#renderer/shell/store/settings/settings.slice.ts'
import {
  developerModeSelector,
  dismissedContentCardsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { isValidAwarenessCard } from './awareness-content.ts'

// Cards that a developer made on this computer, to try the modal without a service.

const KEY = 'taliso-kova-desktop.devGenericAwarenessModalCards'

let devCards = readStored()

export const listDevAwarenessCards = (): AwarenessCard[] => [...devCards]

export function upsertDevAwarenessCard(card: AwarenessCard): AwarenessCard[] {
  return keep([...devCards.filter(({ id }) => id !== card.id), card])
}

export function removeDevAwarenessCard(id: string): void {
  keep(devCards.filter(card => card.id !== id))
}

export const clearDevAwarenessCards = (): void => void keep([])

function keep(cards: AwarenessCard[]): AwarenessCard[] {
  devCards = cards
  if (cards.length === 0) globalThis.localStorage?.removeItem(KEY)
  else globalThis.localStorage?.setItem(KEY, JSON.stringify(cards))
  return [...cards]
}

function readStored(): AwarenessCard[] {
  try {
    const stored: unknown = JSON.parse(globalThis.localStorage?.getItem(KEY) || '[]')
    return Array.isArray(stored) ? stored.filter(isValidAwarenessCard) : []
  } catch {
    return [] // a tool for trying things out starts afresh
  }
}

/** All that follows does nothing outside of the developer mode. */
const inDeveloperMode =
  <Args extends unknown[]>(run: (...args: Args) => AppThunk) =>
  (...args: Args): AppThunk =>
  (dispatch, getState) => {
    if (developerModeSelector(getState())) dispatch(run(...args))
  }

type Options = { excludeAppStart?: boolean; preserveAppStartDismiss?: boolean }

/** Shows these cards again, also where the user had dismissed them. */
const putCards =
  (cards: AwarenessCard[], { excludeAppStart, preserveAppStartDismiss }: Options = {}): AppThunk =>
  (dispatch, getState) => {
    const dismissed = dismissedContentCardsSelector(getState())
    const keepsStart = excludeAppStart || preserveAppStartDismiss
    const ids = cards
      .map(({ id }) => id)
      .filter(id => Object.hasOwn(dismissed, id) && !(keepsStart && isAppStartEvent(id)))
    if (ids.length > 0) dispatch(clearDismissedContentCards({ ids }))
    dispatch(setGenericAwarenessModalContentCards(cards))
  }

const isStartCard = ({ id }: AwarenessCard) => isAppStartEvent(id)
const readCards = ({ genericAwarenessModal }: RendererState) => genericAwarenessModal.contentCards
const readDismissedIds = (state: RendererState) =>
  getRelevantDismissedIds(readCards(state), dismissedContentCardsSelector(state))

export const showAwarenessCards = inDeveloperMode((cards: AwarenessCard[]) => putCards(cards))

export const loadDevAwarenessCards = inDeveloperMode(
  (options: Options = {}) =>
    (dispatch, getState) => {
      const cards = options.excludeAppStart
        ? [
            ...readCards(getState()).filter(isStartCard),
            ...devCards.filter(card => !isStartCard(card)),
          ]
        : listDevAwarenessCards()
      dispatch(putCards(cards, options))
    },
)

export const injectAppStartAwarenessCards = inDeveloperMode(() => (dispatch, getState) => {
  const added = devCards.filter(isStartCard)
  if (added.length === 0) return
  const others = readCards(getState()).filter(({ id }) => !added.some(card => card.id === id))
  dispatch(putCards([...others, ...added], { preserveAppStartDismiss: true }))
})

export const previewAwarenessCampaign = inDeveloperMode((campaignId: string) => dispatch => {
  dispatch(putCards(listDevAwarenessCards()))
  dispatch(openGenericAwarenessModal({ campaignId }))
})

export const undismissAwarenessCards = inDeveloperMode(
  (cardIds: string[]) => (dispatch, getState) => {
    const ids = readDismissedIds(getState()).filter(id => cardIds.includes(id))
    if (ids.length > 0) dispatch(clearDismissedContentCards({ ids }))
  },
)

export const dropAwarenessCard = inDeveloperMode((cardId: string) => (dispatch, getState) => {
  dispatch(undismissAwarenessCards([cardId]))
  const others = readCards(getState()).filter(({ id }) => id !== cardId)
  dispatch(setGenericAwarenessModalContentCards(others))
  dispatch(loadDevAwarenessCards({ excludeAppStart: true }))
})

export const restoreDismissedAwarenessCards = inDeveloperMode(() => (dispatch, getState) => {
  const ids = readDismissedIds(getState())
  if (ids.length === 0) return
  dispatch(clearDismissedContentCards({ ids }))
  const cards = readCards(getState())
  const added = devCards.filter(
    card => isStartCard(card) && ids.includes(card.id) && !cards.some(({ id }) => id === card.id),
  )
  if (added.length > 0) dispatch(setGenericAwarenessModalContentCards([...cards, ...added]))
})

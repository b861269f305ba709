import { createSelector, createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { dismissedContentCardsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import {
  type AwarenessCard,
  filterOutDismissedCards,
  getRelevantDismissedIds,
  pickAwarenessCampaignCard,
} from './awareness-cards.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    genericAwarenessModal: AwarenessModalState
  }
}

type AwarenessModalState = {
  contentCards: AwarenessCard[]
  /** The campaign that the modal was opened for. */
  campaignId?: string | undefined
}

const initialState: AwarenessModalState = { contentCards: [] }

export const genericAwarenessModal = createSlice({
  name: 'genericAwarenessModal',
  initialState,
  reducers: {
    setGenericAwarenessModalContentCards: (state, { payload }: PayloadAction<AwarenessCard[]>) => {
      state.contentCards = payload
    },
    setGenericAwarenessModalCampaignId: (state, { payload }: PayloadAction<string | undefined>) => {
      state.campaignId = payload
    },
  },
})
export const { setGenericAwarenessModalContentCards, setGenericAwarenessModalCampaignId } =
  genericAwarenessModal.actions

/** Some tests and tools run on a part of the state. */
const readModal = ({ genericAwarenessModal = initialState }: Partial<RendererState>) =>
  genericAwarenessModal
const readCards = (state: Partial<RendererState>) => readModal(state).contentCards

export const hasAwarenessContentCardsSelector = (state: Partial<RendererState>): boolean =>
  readCards(state).length > 0

export const dismissedAwarenessIdsSelector = createSelector(
  [readCards, dismissedContentCardsSelector],
  getRelevantDismissedIds,
)

const visibleCardsSelector = createSelector(
  [readCards, dismissedContentCardsSelector],
  (cards, dismissed) => filterOutDismissedCards(cards, Object.keys(dismissed)),
)

export const awarenessModalCardSelector = createSelector([visibleCardsSelector], cards =>
  pickAwarenessCampaignCard(cards),
)

export const awarenessModalCardByCampaignSelector = createSelector(
  [visibleCardsSelector],
  cards => (campaignId?: string) => pickAwarenessCampaignCard(cards, campaignId),
)

export function awarenessCampaignIdSelector(state: Partial<RendererState>): string | undefined {
  return readModal(state).campaignId
}

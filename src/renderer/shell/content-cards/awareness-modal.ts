import { closeDialog, isDialogOpen, openDialog } from '#renderer/shell/store/dialogs.slice.ts'
import type { AppThunk, RendererState } from '#renderer/shell/store/renderer-state.ts'
import { recordContentCardDismissal } from '#renderer/shell/store/settings/settings.slice.ts'
import { isAppStartEvent } from './awareness-cards.ts'
import {
  awarenessCampaignIdSelector,
  awarenessModalCardByCampaignSelector,
  dismissedAwarenessIdsSelector,
  setGenericAwarenessModalCampaignId,
  setGenericAwarenessModalContentCards,
} from './awareness-modal.slice.ts'

const DIALOG = 'GENERIC_AWARENESS_MODAL'

/** Shows a campaign's card, unless the user has dismissed it. */
export function openGenericAwarenessModal({ campaignId }: { campaignId?: string }): AppThunk {
  return (dispatch, getState) => {
    dispatch(setGenericAwarenessModalCampaignId(campaignId))
    if (awarenessModalCardByCampaignSelector(getState())(campaignId)) dispatch(openDialog(DIALOG))
  }
}

export function closeGenericAwarenessModal({
  dismissAppStart = false,
}: {
  /** Campaigns that come up by themselves then stay away. */
  dismissAppStart?: boolean
} = {}): AppThunk {
  return (dispatch, getState) => {
    const state = getState()
    const card = awarenessModalCardByCampaignSelector(state)(awarenessCampaignIdSelector(state))
    if (dismissAppStart && card && isAppStartEvent(card.id)) {
      const gone = [...dismissedAwarenessIdsSelector(state), card.id]
      const cards = state.genericAwarenessModal.contentCards.filter(({ id }) => !gone.includes(id))
      dispatch(recordContentCardDismissal({ id: card.id, timestamp: Date.now() }))
      dispatch(setGenericAwarenessModalContentCards(cards))
    }
    dispatch(closeDialog(DIALOG))
    dispatch(setGenericAwarenessModalCampaignId(undefined))
  }
}

export const isGenericAwarenessModalOpen = (state: RendererState) => isDialogOpen(state, DIALOG)

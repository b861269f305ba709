import {
  notificationsCardsSelector,
  setNotificationsCards,
} from '#renderer/shell/content-cards/dynamic-content.slice.ts'
import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'
import { analyticsConsentSelector } from '#renderer/shell/store/settings/settings-selectors.ts'

/** The service is told of each card as it comes into view; here the dots go. */
export const markNotificationsViewed = (): AppThunk => (dispatch, getState) => {
  const cards = notificationsCardsSelector(getState())
  // Without consent the settings remember what was seen.
  if (!analyticsConsentSelector(getState()) || cards.every(({ viewed }) => viewed)) return
  dispatch(setNotificationsCards(cards.map(card => ({ ...card, viewed: true }))))
}

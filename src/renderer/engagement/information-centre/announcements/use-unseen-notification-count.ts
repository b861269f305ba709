import { getEnv } from '#core/env/env.ts'
import { useLargeScreenUpsellState } from '#renderer/engagement/upsell/use-large-screen-upsell.ts'
import { notificationsCardsSelector } from '#renderer/shell/content-cards/dynamic-content.slice.ts'
import { UPSELL_NOTIFICATION } from '#renderer/shell/store/settings/settings.slice.ts'
import { anonymousUserNotificationsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** What the information centre has for the user that they have not seen yet. Test runs count nothing. */
export function useUnseenNotificationCount(): number {
  const cards = useAppSelector(notificationsCardsSelector)
  const { isShown } = useLargeScreenUpsellState('notification_center')
  const isOfferSeen = useAppSelector(state =>
    Object.hasOwn(anonymousUserNotificationsSelector(state), UPSELL_NOTIFICATION),
  )
  const unseen = cards.filter(({ viewed }) => !viewed).length
  return getEnv('PLAYWRIGHT_RUN') ? 0 : unseen + (isShown && !isOfferSeen ? 1 : 0)
}

import { useEffect } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ExternalLink } from '#design/norva/icons/icon-set.tsx'
import {
  ContentBanner,
  ContentBannerContent,
  ContentBannerDescription,
  ContentBannerTitle,
} from '#design/norva/surfaces/banners/content-banner.tsx'
import {
  MediaBanner,
  MediaBannerDescription,
  MediaBannerTitle,
} from '#design/norva/surfaces/banners/media-banner.tsx'
import picture from '#design/wallet/device-pictures/pictures/tavro.svg'
import {
  setAnonymousUserNotifications,
  UPSELL_NOTIFICATION,
} from '#renderer/shell/store/settings/settings.slice.ts'
import { anonymousUserNotificationsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { NotificationCard } from './notification-card.tsx'
import type { UpsellPlacementId } from './placements.ts'
import { useLargeScreenUpsellPlacement } from './use-large-screen-upsell.ts'

/** The offer of a larger device at one of its places, or nothing. */
export function LargeScreenUpsellPlacement({ location }: { location: UpsellPlacementId }) {
  const { t } = useTranslation()
  const { variant, discount, copyKeys, handleCTAClick, ...look } =
    useLargeScreenUpsellPlacement(location)
  useNoteNotificationView(location, variant.type)
  if (variant.type === 'none') return null

  const title = t(copyKeys.title)
  const description = t(copyKeys.description, { discount })
  if (look.shouldUseNorvaMediaBanner) {
    return (
      <div className="w-full">
        <MediaBanner imageUrl={picture} onClick={handleCTAClick}>
          <MediaBannerTitle>{title}</MediaBannerTitle>
          <MediaBannerDescription>{description}</MediaBannerDescription>
        </MediaBanner>
      </div>
    )
  }
  if (variant.type === 'banner') {
    return (
      <ContentBanner>
        <img src={picture} alt="" className="size-48 object-contain" />
        <ContentBannerContent>
          <ContentBannerTitle>{title}</ContentBannerTitle>
          <ContentBannerDescription>{description}</ContentBannerDescription>
        </ContentBannerContent>
        <ActionButton size="sm" onClick={handleCTAClick}>
          {t(copyKeys.cta)}
        </ActionButton>
      </ContentBanner>
    )
  }
  return (
    <NotificationCard
      isHighlighted
      icon={variant.icon}
      title={title}
      description={description}
      onClick={handleCTAClick}
      cta={
        <span className="inline-flex items-center gap-4 body-3-semi-bold text-interactive">
          {t(copyKeys.cta)}
          <ExternalLink size={16} />
        </span>
      }
    />
  )
}

/** In milliseconds: a notice that only flies by was not seen. */
const LOOK = 2000

/** Only another place or kind starts the wait anew, not every drawing. */
function useNoteNotificationView(location: UpsellPlacementId, type: string): void {
  const dispatch = useAppDispatch()
  const isNoted = useAppSelector(state =>
    Object.hasOwn(anonymousUserNotificationsSelector(state), UPSELL_NOTIFICATION),
  )
  const isWatched = location === 'notification_center' && type === 'notification' && !isNoted
  useEffect(() => {
    if (!isWatched) return
    const notifications = { [UPSELL_NOTIFICATION]: Date.now() }
    const timer = setTimeout(() => dispatch(setAnonymousUserNotifications({ notifications })), LOOK)
    return () => clearTimeout(timer)
  }, [isWatched, dispatch])
}

import { useTranslation } from '#core/display/use-translation.ts'
import { News } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { LargeScreenUpsellPlacement } from '#renderer/engagement/upsell/large-screen-upsell-placement.tsx'
import { useLargeScreenUpsellState } from '#renderer/engagement/upsell/use-large-screen-upsell.ts'
import { ContentCardImpressionObserver } from '#renderer/shell/content-cards/content-card-impression-observer.tsx'
import {
  type ContentCard,
  notificationsCardsSelector,
} from '#renderer/shell/content-cards/dynamic-content.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AnnouncementCard } from './announcement-card.tsx'

export function AnnouncementsPanel() {
  const { t } = useTranslation()
  const cards = useAppSelector(notificationsCardsSelector)
  const hasOffer = useLargeScreenUpsellState('notification_center').isShown
  if (cards.length === 0 && !hasOffer) {
    return (
      <div className="flex flex-col items-center gap-16 pt-64 text-center">
        <Spot icon={News} appearance="muted" size={72} />
        <h2 className="heading-5-semi-bold">{t('informationCenter.announcements.empty.title')}</h2>
        <p className="body-2 text-muted">
          {t('informationCenter.announcements.empty.description')}
        </p>
      </div>
    )
  }
  return (
    <div className="flex flex-col gap-12">
      <LargeScreenUpsellPlacement location="notification_center" />
      {cards.map((card, index) => (
        <ContentCardImpressionObserver
          key={card.id}
          id={card.id}
          displayedPosition={index}
          location="notification_center"
        >
          <AnnouncementCard {...toAnnouncement(card)} />
        </ContentCardImpressionObserver>
      ))}
    </div>
  )
}

function toAnnouncement({ url, viewed, extras = {} }: ContentCard) {
  const { level, icon, title = '', description = '', cta, campaign } = extras
  const href = extras.link ?? url
  return {
    level,
    icon,
    title,
    text: description,
    link: href ? { href, label: cta } : undefined,
    utmCampaign: campaign,
    isRead: viewed ?? false,
  }
}

import { cn } from '#design/norva/foundations/class-names.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Gift, Information, News, ShieldCheck, Warning } from '#design/norva/icons/icon-set.tsx'
import { AnnouncementLink } from './announcement-link.tsx'

const icons = { info: Information, warning: Warning, gift: Gift, news: News, security: ShieldCheck }
const levels = {
  info: { card: 'bg-surface', icon: 'text-interactive' },
  warning: { card: 'bg-warning-transparent', icon: 'text-warning' },
}

export type Announcement = {
  level?: string | undefined
  icon?: string | undefined
  title: string
  text: string
  link?: { href: string; label?: string | undefined } | undefined
  utmCampaign?: string | undefined
  isRead: boolean
}

/** Words from the maker. Levels and icons that are unknown are drawn as news. */
export function AnnouncementCard(announcement: Announcement) {
  const { title, text, link, utmCampaign, isRead } = announcement
  const level = pick(levels, announcement.level)
  const Mark: Icon = pick(icons, announcement.icon)
  return (
    <article className={cn('relative flex gap-12 rounded-md p-16 pe-32', level.card)}>
      <Mark size={20} className={level.icon} />
      <div className="flex min-w-0 flex-col items-start gap-4 wrap-anywhere">
        <h3 className="body-2-semi-bold">{title}</h3>
        <p className="body-3 text-muted">{text}</p>
        {link && URL.canParse(link.href) && (
          <AnnouncementLink href={link.href} label={link.label} utmCampaign={utmCampaign} />
        )}
      </div>
      {!isRead && (
        <span
          data-testid="unread"
          className="absolute end-16 top-20 size-8 rounded-full bg-error-strong"
        />
      )}
    </article>
  )
}

const pick = <Table extends { info: unknown }>(table: Table, name = 'info') =>
  (Object.hasOwn(table, name) ? table[name as keyof Table] : table.info) as Table[keyof Table]

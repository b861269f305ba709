import type { ComponentPropsWithRef, ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { KitCard, KitCardHeader } from '#design/norva/lists/kit-card.tsx'
import { ListItemContent, ListItemTrailing } from '#design/norva/lists/row-parts.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

type MarketTopCardProps = Omit<ComponentPropsWithRef<'div'>, 'title'> & {
  title: string
  /** A gauge or an icon. */
  trailing?: ReactNode
}

/** One figure of the whole market. As the trigger of a dialog it is a button. */
export const MarketTopCard = ({ title, trailing, children, ...card }: MarketTopCardProps) => (
  <KitCard {...card} type="interactive" className="h-80 justify-center py-8">
    <KitCardHeader>
      <ListItemContent>
        <div className="truncate body-3 text-muted">{title}</div>
        <div className="flex min-w-0 items-center gap-8 body-1-semi-bold">{children}</div>
      </ListItemContent>
      {trailing && <ListItemTrailing>{trailing}</ListItemTrailing>}
    </KitCardHeader>
  </KitCard>
)

export const MarketTopCardLoading = () => (
  <KitCard type="info" className="h-80 justify-center py-8" aria-busy="true">
    <KitCardHeader>
      <ListItemContent>
        <Skeleton className="h-12 w-112" />
        <Skeleton className="h-16 w-144" />
      </ListItemContent>
    </KitCardHeader>
  </KitCard>
)

type MarketTopCardErrorProps = {
  titleKey: string
  /** Whether the warning stands where the card has its gauge. */
  hasTrailing?: boolean
}

export function MarketTopCardError({ titleKey, hasTrailing = true }: MarketTopCardErrorProps) {
  const { t } = useTranslation()
  return (
    <MarketTopCard
      title={t(titleKey)}
      trailing={hasTrailing && <Spot icon={Warning} size={48} appearance="warning" />}
    >
      {!hasTrailing && <Spot icon={Warning} size={40} appearance="warning" />}
      <span className="truncate body-2 text-muted">{t('market.topCards.error')}</span>
    </MarketTopCard>
  )
}

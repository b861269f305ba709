import { useTranslation } from '#core/display/use-translation.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Search, Star } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

export const MarketNoAssetsEmptyState = () => (
  <EmptyState icon={Search} texts="market.assets.noAssets" />
)
export const FavouritesEmptyState = () => (
  <EmptyState icon={Star} texts="market.assets.noFavourites" />
)

function EmptyState({ icon, texts }: { icon: Icon; texts: string }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col items-center gap-16 rounded-lg bg-surface px-24 py-64 text-center">
      <Spot icon={icon} size={56} appearance="muted" />
      <div className="flex max-w-400 flex-col gap-4">
        <h2 className="body-1-semi-bold text-base">{t(`${texts}.title`)}</h2>
        <p className="body-2 text-balance text-muted">{t(`${texts}.description`)}</p>
      </div>
    </div>
  )
}

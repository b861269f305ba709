import { useTranslation } from '#core/display/use-translation.ts'
import { Search } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

export function EmptyAssetList() {
  const { t } = useTranslation()
  return (
    <div className="flex grow flex-col items-center justify-center gap-16 text-center">
      <Spot icon={Search} size={72} appearance="muted" />
      <h3 className="heading-5-semi-bold text-balance text-base">
        {t('modularAssetDrawer.emptyAssetList')}
      </h3>
    </div>
  )
}

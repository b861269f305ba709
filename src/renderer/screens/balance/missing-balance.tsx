import { useTranslation } from '#core/display/use-translation.ts'
import { Skeleton } from '#design/norva/media/skeleton.tsx'

/** In place of a balance without prices, which are on their way or cannot be had. */
export function MissingBalance({ isAwaited }: { isAwaited: boolean }) {
  const { t } = useTranslation()
  if (isAwaited)
    return (
      <div className="flex flex-col gap-8 py-2" aria-busy="true">
        <Skeleton className="h-48 w-256" />
        <Skeleton className="h-16 w-112" />
      </div>
    )
  return (
    <div className="flex flex-col gap-4 text-muted">
      <span className="heading-1-semi-bold">-----</span>
      <span className="body-2">{t('portfolio.noPrices')}</span>
    </div>
  )
}

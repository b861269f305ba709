import { useTranslation } from '#core/display/use-translation.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { AmountDisplay } from '#design/norva/amounts/amount-display.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { describeTrend, trendColors } from '#renderer/screens/balance/price/percentage-trend.ts'
import type { AssetPrice } from './use-asset-price.ts'

export function AssetMarketPriceView({ price, ...view }: Omit<AssetPrice, 'chart' | 'scrubTo'>) {
  const { t } = useTranslation()
  if (view.isLoading)
    return (
      <div className="flex flex-col gap-12" aria-busy="true">
        <Skeleton className="h-16 w-112" />
        <Skeleton className="h-48 w-1/2" />
      </div>
    )
  return (
    <section className="flex flex-col gap-4">
      <h2 className="body-2 text-muted">{t('assetDetails.marketPrice')}</h2>
      <div className="flex flex-wrap items-baseline gap-x-12 gap-y-4">
        {price ? (
          <AmountDisplay value={price} formatter={view.format} animate={!view.isScrubbing} />
        ) : (
          <span className="heading-1-semi-bold text-muted">-----</span>
        )}
        <AssetPriceVariation {...view} />
      </div>
    </section>
  )
}

function AssetPriceVariation({
  variation,
  label,
  format,
}: Pick<AssetPrice, 'variation' | 'label' | 'format'>) {
  const locale = useDisplayLocale()
  if (!variation) return <span className="body-2 text-muted">{label}</span>
  const { percentageText, variant } = describeTrend(variation.percentage, locale)
  return (
    <span className="flex items-baseline gap-8 body-2 text-muted tabular-nums">
      <span className={trendColors[variant]}>{percentageText}</span>
      {variant !== 'neutral' && (
        <span>
          {variant === 'positive' ? '+' : '-'}
          {format(Math.abs(variation.variationFiat))}
        </span>
      )}
      <span className="before:me-8 before:content-['·']">{label}</span>
    </span>
  )
}

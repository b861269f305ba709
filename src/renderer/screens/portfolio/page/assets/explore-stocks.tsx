import { useTranslation } from '#core/display/use-translation.ts'
import { MediaButton } from '#design/norva/controls/media-button.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { HorizontalScroller } from '#design/older/utility-layout/horizontal-scroller.tsx'
import { AssetSectionHeader } from '#renderer/screens/asset/asset-section-header.tsx'
import { useTopStocks } from './use-top-stocks.ts'

type Props = {
  limit: number
  onNavigateToAsset(id: string): void
  onSeeAll(): void
}

/** Well-known stocks in one row. While there are none to show, there is no row. */
export function ExploreStocks({ limit, onNavigateToAsset, onSeeAll }: Props) {
  const { t } = useTranslation()
  const { data } = useTopStocks({ limit })
  if (data.length === 0) return null
  return (
    <section className="flex flex-col gap-12">
      <AssetSectionHeader title={t('portfolio.exploreStocks')} onSeeAll={onSeeAll} />
      <HorizontalScroller>
        <div className="flex w-max gap-8">
          {data.map(({ id, name, ticker, navigationId, talisoId }) => (
            <MediaButton
              key={id}
              hideChevron
              size="sm"
              leadingContentShape="rounded"
              leadingContent={<CryptoIcon talisoId={talisoId} ticker={ticker} size={24} />}
              onClick={() => onNavigateToAsset(navigationId)}
            >
              {name}
            </MediaButton>
          ))}
        </div>
      </HorizontalScroller>
    </section>
  )
}

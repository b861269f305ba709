import { useTranslation } from '#core/display/use-translation.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { AssetCategory } from '#core/market/assets-data.ts'
import { useCategoryCurrencyIdsQuery } from '#core/market/use-asset-categories.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'

/** Who holds a share as a token must know what it does not give. */
export function AssetDisclaimerNotice({ item }: { item: DistributionItem | undefined }) {
  const { t } = useTranslation()
  const { enabled } = useFeature('zvxRobinhoodDisclaimer')
  const isHeld = item !== undefined && item.amount > 0
  const { data: stockIds } = useCategoryCurrencyIdsQuery(
    { category: AssetCategory.Stocks, product: 'zvk', version: APP_VERSION },
    { skip: !enabled || !isHeld },
  )
  if (!enabled || !isHeld || !stockIds?.includes(item.currency.id)) return null
  return <Banner description={t('assetDetails.stockDisclaimer')} />
}

import { type ReactNode, useMemo } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import { useAssetsData } from '#core/market/use-asset-categories.ts'
import type { AssetEntry } from '../../../asset/lists/asset-entry.ts'
import {
  buildPlaceholderAssets,
  fillWithPlaceholderAssets,
} from '../../../asset/lists/placeholder-assets.ts'
import { useCategorizedAssets } from '../../../asset/lists/use-categorized-assets.ts'
import { PORTFOLIO_PAGE } from '../page-name.ts'
import { AssetListSection, AssetListSkeleton } from './asset-list-section.tsx'
import { SHOWN_ASSETS, useAssetsPreview } from './use-assets-preview.ts'

/** What the user holds, the most valuable first. */
export function PortfolioAssetSection({ afterCryptosSection }: { afterCryptosSection: ReactNode }) {
  const { t } = useTranslation()
  const { categorizedAssets, isLoadingStablecoinTickers, stablecoinTickers } =
    useCategorizedAssets()
  const { stablecoins } = categorizedAssets
  const cryptos = useFilledList(categorizedAssets.cryptos, stablecoinTickers)
  const cryptosPreview = useAssetsPreview('cryptos', cryptos, PORTFOLIO_PAGE)
  const stablecoinsPreview = useAssetsPreview('stablecoins', stablecoins, PORTFOLIO_PAGE)
  if (isLoadingStablecoinTickers) return <AssetListSkeleton title={t('assets.cryptos')} />
  return (
    <>
      {cryptos.length > 0 && (
        <AssetListSection sectionId="cryptos" title={t('assets.cryptos')} {...cryptosPreview} />
      )}
      {afterCryptosSection}
      {stablecoins.length > 0 && (
        <AssetListSection
          sectionId="stablecoins"
          title={t('assets.stablecoins')}
          {...stablecoinsPreview}
        />
      )}
    </>
  )
}

/** Newcomers see what there is to hold. */
function useFilledList(held: AssetEntry[], stablecoinTickers: ReadonlySet<string>): AssetEntry[] {
  const isEmpty = held.length === 0
  const { data } = useAssetsData({ product: 'zvk', version: APP_VERSION, skip: !isEmpty })
  return useMemo(() => {
    if (!isEmpty || !data) return held
    const { cryptos } = buildPlaceholderAssets(data, stablecoinTickers)
    return fillWithPlaceholderAssets(held, cryptos, SHOWN_ASSETS)
  }, [held, isEmpty, data, stablecoinTickers])
}

import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AssetEntry } from '#renderer/screens/asset/lists/asset-entry.ts'
import type { AssetsCategory } from '#renderer/screens/asset/lists/assets-path.ts'
import { useCategorizedAssets } from '#renderer/screens/asset/lists/use-categorized-assets.ts'
import { useIsTimeOver } from '#renderer/shell/device-action/screens/prompts/use-is-time-over.ts'
import { PORTFOLIO_PAGE } from '../page-name.ts'
import { AssetListSection, AssetListSkeleton } from './asset-list-section.tsx'
import { LONGEST_WAIT, useAssetsPreview } from './use-assets-preview.ts'

/** What the user holds, the most valuable first. */
export function PortfolioAssetSection({ afterCryptosSection }: { afterCryptosSection: ReactNode }) {
  const { t } = useTranslation()
  const { categorizedAssets, isLoadingStablecoinTickers } = useCategorizedAssets()
  const { cryptos, stablecoins } = categorizedAssets
  const isWaitOver = useIsTimeOver(LONGEST_WAIT)
  if (isLoadingStablecoinTickers && !isWaitOver && cryptos.length > 0)
    return <AssetListSkeleton title={t('assets.cryptos')} />
  return (
    <>
      <HeldAssets category="cryptos" assets={cryptos} />
      {afterCryptosSection}
      <HeldAssets category="stablecoins" assets={stablecoins} />
    </>
  )
}

type HeldAssetsProps = { category: AssetsCategory; assets: AssetEntry[] }

function HeldAssets({ category, assets }: HeldAssetsProps) {
  const { t } = useTranslation()
  const preview = useAssetsPreview(category, assets, PORTFOLIO_PAGE)
  if (assets.length === 0) return null
  return <AssetListSection sectionId={category} title={t(`assets.${category}`)} {...preview} />
}

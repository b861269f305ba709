import { type ReactNode, useEffect, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AssetEntry } from '#renderer/screens/asset/lists/asset-entry.ts'
import type { AssetsCategory } from '#renderer/screens/asset/lists/assets-path.ts'
import { useCategorizedAssets } from '#renderer/screens/asset/lists/use-categorized-assets.ts'
import { PORTFOLIO_PAGE } from '../page-name.ts'
import { AssetListSection, AssetListSkeleton } from './asset-list-section.tsx'
import { useAssetsPreview } from './use-assets-preview.ts'

/** In milliseconds. A slow service must not keep people from what is theirs. */
const LONGEST_WAIT = 1000

/** What the user holds, the most valuable first. */
export function PortfolioAssetSection({ afterCryptosSection }: { afterCryptosSection: ReactNode }) {
  const { t } = useTranslation()
  const { categorizedAssets, isLoadingStablecoinTickers } = useCategorizedAssets()
  const { cryptos, stablecoins } = categorizedAssets
  const isPatient = useIsWithin(LONGEST_WAIT)
  if (isLoadingStablecoinTickers && isPatient && cryptos.length > 0)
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

/** True for so long from the first drawing. */
function useIsWithin(duration: number): boolean {
  const [isWithin, setWithin] = useState(true)
  useEffect(() => {
    const timer = setTimeout(() => setWithin(false), duration)
    return () => clearTimeout(timer)
  }, [duration])
  return isWithin
}

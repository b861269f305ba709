import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { AssetDetailPage } from './detail/asset-detail-page.tsx'

const AssetAllocationPage = lazyPart(async () => ({
  default: (await import('./classic/asset-allocation-page.tsx')).AssetAllocationPage,
}))

/** The newer layout counts the currencies of one asset together. */
export default function AssetPage() {
  const { shouldDisplayAggregatedAssets } = useWallet40Flags('desktop')
  return shouldDisplayAggregatedAssets ? <AssetDetailPage /> : <AssetAllocationPage />
}

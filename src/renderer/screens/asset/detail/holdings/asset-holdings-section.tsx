import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { useStakePrograms } from '#renderer/shell/stake-programs/use-stake-programs.ts'
import { AssetEarnCards } from '../earn/asset-earn-cards.tsx'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'
import { AssetPnlCards } from './asset-pnl-cards.tsx'

/** What the asset has brought the user, and what it could earn. */
export function AssetHoldingsSection({ asset }: { asset: AssetDetail }) {
  const { distributionItem, talisoCurrency, isDistributionLoading, marketData } = asset
  const { getCanStakeCurrency } = useStakePrograms()
  const item = distributionItem ?? (talisoCurrency && { currency: talisoCurrency, accounts: [] })
  if (!item) {
    const isWaiting = isDistributionLoading || marketData.isLoading
    return isWaiting && <Skeleton className="h-64 w-full" />
  }
  if (item.accounts.length === 0 && !getCanStakeCurrency(item.currency.id)) return null
  return (
    <>
      {distributionItem && <AssetPnlCards item={distributionItem} />}
      <AssetEarnCards item={item} />
    </>
  )
}

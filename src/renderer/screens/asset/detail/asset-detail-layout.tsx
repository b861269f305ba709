import { useTranslation } from '#core/display/use-translation.ts'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { AssetSwapPanel } from '../swap/asset-swap-panel.tsx'
import { AssetAddressList } from './addresses/asset-address-list.tsx'
import { AssetDisclaimerNotice } from './asset-disclaimer-notice.tsx'
import { AssetDetailHeader } from './header/asset-detail-header.tsx'
import { HiddenAssetBanner } from './header/hidden-asset-banner.tsx'
import { AssetActionBar } from './holdings/asset-action-bar.tsx'
import { AssetHoldingsSection } from './holdings/asset-holdings-section.tsx'
import { AssetTotalBalance } from './holdings/asset-total-balance.tsx'
import { AssetTransactionsSection } from './holdings/asset-transactions-section.tsx'
import { useAssetActions } from './holdings/use-asset-actions.ts'
import { AssetMarketDataSection } from './market-data/asset-market-data-section.tsx'
import { AssetNetworksSection } from './market-data/asset-networks-section.tsx'
import { AssetPriceArea } from './price/asset-price-area.tsx'
import type { AssetDetail } from './use-asset-detail-view-model.ts'

export function AssetDetailLayout({ asset }: { asset: AssetDetail }) {
  const { t } = useTranslation()
  const { distributionItem: item, talisoIds, isDistributionLoading } = asset
  const isWaiting = (isDistributionLoading || asset.marketData.isLoading) && !item
  const hasAccounts = item !== undefined && item.accounts.length > 0
  return (
    <div className="flex items-start gap-40">
      <div className="flex min-w-0 grow flex-col gap-32">
        <AssetDetailHeader asset={asset} />
        <HiddenAssetBanner asset={asset} />
        <AssetPriceArea asset={asset}>
          <AssetAddressList asset={asset} />
        </AssetPriceArea>
        {isWaiting && <Skeleton className="h-64 w-full" />}
        {hasAccounts && <Balance item={item} />}
        <AssetDisclaimerNotice item={item} />
        <AssetHoldingsSection asset={asset} />
        {hasAccounts && (
          <AssetTransactionsSection
            item={item}
            isLoading={isWaiting}
            title={t('assetDetails.transactions')}
          />
        )}
        <AssetMarketDataSection asset={asset} />
        <AssetNetworksSection currencyIds={talisoIds} />
      </div>
      <AssetSwapPanel />
    </div>
  )
}

const Balance = ({ item }: { item: NonNullable<AssetDetail['distributionItem']> }) => (
  <section className="flex flex-wrap items-end justify-between gap-16">
    <AssetTotalBalance item={item} />
    <AssetActionBar actions={useAssetActions(item)} />
  </section>
)

import { useLocation } from 'react-router'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { ASSET_PAGE } from '#renderer/screens/market/market-data/asset-page-name.ts'
import { RecentTransactionsSection } from '../../lists/recent-transactions-section.tsx'

type Props = { item: DistributionItem; isLoading: boolean; title: string }

export function AssetTransactionsSection({ item, isLoading, title }: Props) {
  const { pathname } = useLocation()
  return (
    <RecentTransactionsSection
      title={title}
      accountIds={item.accounts.map(({ id }) => id)}
      trackingPage={ASSET_PAGE}
      trackingCurrencyId={item.currency.id}
      backPath={pathname}
      fallback={isLoading && <Skeleton className="h-160 w-full" />}
    />
  )
}

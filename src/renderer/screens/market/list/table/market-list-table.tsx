import type { CSSProperties } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { useSwapCurrencyIds } from '#design/host/host.ts'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { MarketListHeader } from '../market-list-header.tsx'
import type { MarketListPage } from '../use-market-list-page.ts'
import { getActionsWidth } from './market-grid.ts'
import { MarketRow } from './market-row.tsx'
import { MarketTableSkeleton } from './market-table-skeleton.tsx'
import { useMarketListVirtualization } from './use-market-list-virtualization.ts'

export function MarketListTable({ page }: { page: MarketListPage }) {
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)
  const { entries, starred, counterCurrency, params, toggleStar, showSkeleton } = page
  const canSwap = useSwapCurrencyIds().data.length > 0
  const { list, height, rows } = useMarketListVirtualization({
    entryCount: showSkeleton ? 0 : entries.length,
    isLoading: page.isLoading,
    hasFailed: page.hasFailed,
    listKey: page.listKey,
    onLoadNextPage: page.loadNextPage,
  })
  return (
    // biome-ignore lint/a11y/useSemanticElements: only the rows in sight exist, each at its own place
    <div
      role="table"
      aria-label={t('market.title')}
      className="rounded-lg bg-surface"
      style={getActionsWidth(canSwap) as CSSProperties}
    >
      <MarketListHeader getDirection={page.getDirection} onToggle={page.toggleSort} />
      {/* biome-ignore lint/a11y/useSemanticElements: as above */}
      <div ref={list} role="rowgroup" className="relative" style={showSkeleton ? {} : { height }}>
        {showSkeleton && <MarketTableSkeleton />}
        {rows.map(({ index, start }) => {
          const entry = entries[index]
          return (
            entry && (
              <MarketRow
                key={entry.id}
                start={start}
                entry={entry}
                counterCurrency={counterCurrency}
                locale={locale}
                range={params.range}
                isStarred={starred.has(entry.id)}
                toggleStar={toggleStar}
              />
            )
          )
        })}
      </div>
      {page.isLoadingNextPage && (
        <div className="flex h-64 items-center justify-center">
          <LoadingSpinner size={24} />
        </div>
      )}
    </div>
  )
}

import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Search } from '#design/norva/controls/search.tsx'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { MarketTopCards } from '../cards/market-top-cards.tsx'
import { MarketFailureBanner } from '../market-failure-banner.tsx'
import { CounterValueSelect } from '../select/counter-value-select.tsx'
import { FavouritesEmptyState, MarketNoAssetsEmptyState } from './empty-states.tsx'
import { MarketCategorySwitcher } from './market-category-switcher.tsx'
import { MarketRangeSelect } from './market-range-select.tsx'
import { MarketListTable } from './table/market-list-table.tsx'
import type { MarketListPage } from './use-market-list-page.ts'
import { useSearchField } from './use-search-field.ts'

/** The market in the newer layout. */
export function MarketList({ page }: { page: MarketListPage }) {
  const { t } = useTranslation()
  const { params, refresh } = page
  return (
    <div className="flex flex-col gap-24">
      <PageHeader
        title={t('market.title')}
        trailing={
          page.supportedCounterCurrencies && (
            <CounterValueSelect
              counterCurrency={page.counterCurrency}
              setCounterCurrency={counterCurrency => refresh({ counterCurrency })}
              supportedCounterCurrencies={page.supportedCounterCurrencies}
            />
          )
        }
      />
      <MarketTopCards />
      <div className="flex flex-wrap items-center gap-12">
        <MarketCategorySwitcher
          selectedCategory={page.category}
          onSelectCategory={page.setCategory}
        />
        <div className="ms-auto w-256">
          <Search autoFocus={false} {...useSearchField(page)} />
        </div>
        <MarketRangeSelect value={params.range} onChange={range => refresh({ range })} />
      </div>
      {page.hasFailed && <MarketFailureBanner onRetry={page.retry} />}
      <Results page={page} />
    </div>
  )
}

function Results({ page }: { page: MarketListPage }) {
  const { entries, showSkeleton, params } = page
  if (page.emptyState === 'favorites') return <FavouritesEmptyState />
  if (!showSkeleton && entries.length === 0) return <MarketNoAssetsEmptyState />
  return (
    <>
      {!showSkeleton && params.search && (
        <TrackPage category="Market Search" success refreshSource={false} />
      )}
      <MarketListTable page={page} />
    </>
  )
}

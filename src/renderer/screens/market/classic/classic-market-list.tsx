import { useTranslation } from '#core/display/use-translation.ts'
import { Search } from '#design/norva/controls/search.tsx'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { FavouritesEmptyState, MarketNoAssetsEmptyState } from '../list/empty-states.tsx'
import { ALL, FAVOURITES } from '../list/market-categories.ts'
import {
  ROW_HEIGHT,
  useMarketListVirtualization,
} from '../list/table/use-market-list-virtualization.ts'
import type { MarketListPage } from '../list/use-market-list-page.ts'
import { useSearchField } from '../list/use-search-field.ts'
import { MarketFailureBanner } from '../market-failure-banner.tsx'
import { MARKET_LIST_RANGES } from '../market-ranges.ts'
import { CounterValueSelect } from '../select/counter-value-select.tsx'
import { LabelledSelect } from '../select/labelled-select.tsx'
import { ClassicMarketRow } from './classic-market-row.tsx'
import { MarketFilterSelect } from './market-filter-select.tsx'
import { MarketTableCell, MarketTableRow, MarketTableSkeletonRow } from './market-table-parts.tsx'

/** The market in the older layout. */
export function ClassicMarketList({ page }: { page: MarketListPage }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-24">
      <h1 className="heading-3 text-base">{t('market.title')}</h1>
      <div className="flex items-center gap-24">
        <div className="me-auto w-256">
          <Search autoFocus={false} {...useSearchField(page)} />
        </div>
        <Choices page={page} />
      </div>
      {page.hasFailed && <MarketFailureBanner onRetry={page.retry} />}
      <Results page={page} />
    </div>
  )
}

function Choices({ page: { params, refresh, ...page } }: { page: MarketListPage }) {
  const { t } = useTranslation()
  const ranges = MARKET_LIST_RANGES.map(range => ({ ...range, label: t(range.labelKey) }))
  const filters = {
    starred: {
      value: page.showsFavourites,
      toggle: () => page.setCategory(page.showsFavourites ? ALL : FAVOURITES),
    },
    kovaCompatible: {
      value: params.kovaCompatible,
      toggle: () => refresh({ kovaCompatible: !params.kovaCompatible }),
    },
  }
  return (
    <>
      <MarketFilterSelect
        filters={filters}
        refresh={changes => {
          page.setCategory(ALL)
          refresh(changes)
        }}
      />
      <CounterValueSelect
        counterCurrency={page.counterCurrency}
        setCounterCurrency={counterCurrency => refresh({ counterCurrency })}
        supportedCounterCurrencies={page.supportedCounterCurrencies}
      />
      <LabelledSelect
        label={t('market.range.label')}
        menuPortalTarget={document.body}
        options={ranges}
        value={ranges.find(({ value }) => value === params.range) ?? null}
        onChange={range => range && refresh({ range: range.value })}
      />
    </>
  )
}

function Results({ page }: { page: MarketListPage }) {
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)
  const { entries, starred, showSkeleton } = page
  const { list, height, rows } = useMarketListVirtualization({
    entryCount: showSkeleton ? 0 : entries.length,
    isLoading: page.isLoading,
    hasFailed: page.hasFailed,
    listKey: page.listKey,
    onLoadNextPage: page.loadNextPage,
  })
  if (page.emptyState) return <FavouritesEmptyState />
  if (!showSkeleton && entries.length === 0) return <MarketNoAssetsEmptyState />
  return (
    // biome-ignore lint/a11y/useSemanticElements: only the rows in sight exist, each at its own place
    <div role="table" aria-label={t('market.title')}>
      <MarketTableRow header role="row">
        <MarketTableCell>#</MarketTableCell>
        <MarketTableCell>{t('market.marketTable.crypto')}</MarketTableCell>
        <MarketTableCell />
        <MarketTableCell>{t('market.marketTable.price')}</MarketTableCell>
        <MarketTableCell>{t('market.marketTable.change')}</MarketTableCell>
        <MarketTableCell>{t('market.marketTable.marketCap')}</MarketTableCell>
        <MarketTableCell>{t('market.marketTable.week')}</MarketTableCell>
        <MarketTableCell />
      </MarketTableRow>
      <div ref={list} className="relative" style={showSkeleton ? {} : { height }}>
        {showSkeleton && skeletonRows.map(row => <MarketTableSkeletonRow key={row} />)}
        {rows.map(({ index, start }) => {
          const entry = entries[index]
          return (
            entry && (
              <ClassicMarketRow
                key={entry.id}
                style={{ position: 'absolute', inset: `${start}px 0 auto`, height: ROW_HEIGHT }}
                entry={entry}
                counterCurrency={page.counterCurrency}
                locale={locale}
                range={page.params.range}
                isStarred={starred.has(entry.id)}
                toggleStar={page.toggleStar}
              />
            )
          )
        })}
      </div>
    </div>
  )
}

const skeletonRows = Array.from({ length: 10 }, (_, index) => index)

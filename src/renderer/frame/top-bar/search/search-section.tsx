import { ChevronRight } from '#design/norva/icons/icon-set.tsx'
import type { MarketRow } from './market-crypto-list.ts'
import { SearchResultRow } from './search-result-row.tsx'
import { SearchSkeletonList } from './search-skeleton-list.tsx'

type Props = {
  title: string
  data: MarketRow[]
  isLoading: boolean
  /** How many rows are expected. */
  limit: number
  navigateToAsset(id: string, row: MarketRow): void
  onSeeAll(): void
}

/** Suggestions of one kind, under a title that leads to all of them. */
export function SearchSection(props: Props) {
  const { title, data, isLoading, limit, navigateToAsset, onSeeAll } = props
  if (!isLoading && data.length === 0) return null
  return (
    <section className="flex flex-col gap-4">
      <button
        type="button"
        className="flex w-fit cursor-pointer items-center gap-4 rounded-sm px-8 py-4 body-3-semi-bold text-muted outline-focus transition-colors hover:text-base focus-visible:outline-2"
        onClick={onSeeAll}
      >
        {title}
        <ChevronRight size={16} />
      </button>
      {isLoading ? (
        <SearchSkeletonList count={limit} />
      ) : (
        data.map(row => <SearchResultRow key={row.id} currency={row} onClick={navigateToAsset} />)
      )}
    </section>
  )
}

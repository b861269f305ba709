import { useTranslation } from '#core/display/use-translation.ts'
import { useSearch } from './search-context.ts'
import { SearchSection } from './search-section.tsx'
import { MOST_CRYPTOS, MOST_STOCKS } from './use-search-suggestions.ts'

/** What the search offers before anything is typed. */
export function SearchDefaultOverlay() {
  const { t } = useTranslation()
  const { suggestions, navigateToAsset, navigateToMarket, navigateToStocksMarket } = useSearch()
  return (
    <div className="flex flex-col gap-24">
      <SearchSection
        title={t('topBar.search.cryptos')}
        limit={MOST_CRYPTOS}
        navigateToAsset={navigateToAsset}
        onSeeAll={navigateToMarket}
        {...suggestions.cryptos}
      />
      <SearchSection
        title={t('topBar.search.stocks')}
        limit={MOST_STOCKS}
        navigateToAsset={navigateToAsset}
        onSeeAll={navigateToStocksMarket}
        {...suggestions.stocks}
      />
    </div>
  )
}

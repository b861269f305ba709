import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { VirtualList } from '#design/norva/long-lists/virtual-list.tsx'
import { useSearch } from './search-context.ts'
import { SearchResultRow } from './search-result-row.tsx'
import { SearchSkeletonList } from './search-skeleton-list.tsx'
import { useFoundAccounts } from './use-found-accounts.ts'

const ROW_HEIGHT = 64

export function SearchResultsList() {
  const { t } = useTranslation()
  const { query, results, navigateToAsset } = useSearch()
  const { data, isLoading, isError, hasNextPage, isFetchingNextPage, loadNext, retry } = results
  const hasAccounts = useFoundAccounts().length > 0
  if (isLoading) return <SearchSkeletonList count={5} density="default" />
  if (data.length === 0) {
    if (hasAccounts && !isError) return null
    return (
      <div className="flex flex-col items-center gap-16 px-16 py-32 text-center body-2 text-muted">
        <p className="max-w-full wrap-anywhere">
          {isError ? t('topBar.search.failed') : t('topBar.search.nothing', { query })}
        </p>
        {isError && (
          <ActionButton size="sm" appearance="gray" onClick={retry}>
            {t('common.tryAgain')}
          </ActionButton>
        )}
      </div>
    )
  }
  return (
    <div className="h-[320px]">
      <VirtualList
        className="px-2"
        items={data}
        itemHeight={ROW_HEIGHT}
        renderItem={row => (
          <SearchResultRow currency={row} density="default" onClick={navigateToAsset} />
        )}
        hasNextPage={hasNextPage}
        isLoading={isFetchingNextPage}
        onVisibleItemsScrollEnd={loadNext}
      />
    </div>
  )
}

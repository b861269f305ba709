import { FoundAccounts } from './found-accounts.tsx'
import { SearchDefaultOverlay } from './search-default-overlay.tsx'
import { SearchResultsList } from './search-results-list.tsx'

export type SearchMode = 'suggestions' | 'results'

export const SearchPanel = ({ mode }: { mode: SearchMode }) =>
  mode === 'suggestions' ? (
    <SearchDefaultOverlay />
  ) : (
    <>
      <FoundAccounts />
      <SearchResultsList />
    </>
  )

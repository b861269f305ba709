import { FoundAccounts } from './found-accounts.tsx'
import { SearchDefaultOverlay } from './search-default-overlay.tsx'
import { SearchResultsList } from './search-results-list.tsx'

export type SearchMode = 'suggestions' | 'results'

/** What is the user's own comes first, also before anything is typed. */
export const SearchPanel = ({ mode }: { mode: SearchMode }) => (
  <>
    <FoundAccounts />
    {mode === 'suggestions' ? <SearchDefaultOverlay /> : <SearchResultsList />}
  </>
)

import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { MarketListPage } from './use-market-list-page.ts'

/** What is typed, which becomes the search of the list once the typing ends. */
export function useSearchField({ params, refresh }: Pick<MarketListPage, 'params' | 'refresh'>) {
  const { t } = useTranslation()
  const [value, setValue] = useState(params.search)
  return {
    value,
    placeholder: t('market.search'),
    onChange: setValue,
    onDebouncedChange: (search: string) => refresh({ search: search.trim() }),
  }
}

import { useLocation, useSearchParams } from 'react-router'
import { useHasPayCard } from '#renderer/screens/card-pieces/session/use-has-pay-card.ts'

export type HistoryTab = 'crypto' | 'card'

/** The address may ask for the card's payments (`tab=card`), and for those of one coin (`cardAsset=btc`). */
export function useHistoryTab() {
  const hasCard = useHasPayCard()
  const [search, setSearch] = useSearchParams()
  const { state } = useLocation()
  const isOfSome = ['accountIds', 'contactId', 'cardAsset'].some(name => search.has(name))
  const historyTab: HistoryTab = hasCard && search.get('tab') === 'card' ? 'card' : 'crypto'
  return {
    historyTab,
    showHistoryTypeSwitcher: hasCard && !isOfSome,
    cardAsset: search.get('cardAsset') ?? undefined,
    onHistoryTabChange: (tab: HistoryTab) => setSearch({ tab }, { replace: true, state }),
  }
}

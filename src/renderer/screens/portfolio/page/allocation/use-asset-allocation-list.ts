import { useMemo, useState } from 'react'
import { blacklistedTokenIdsSelector } from '../../../../shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '../../../../shell/store/use-store.ts'
import { useAssetDistribution } from '../../../asset/lists/use-asset-distribution.ts'

/** So few more rows are not worth a button. */
const SPARE_ROWS = 3

export function useAssetAllocationList() {
  const { list, showFirst } = useAssetDistribution()
  const hiddenIds = useAppSelector(blacklistedTokenIdsSelector)
  const [isExpanded, setExpanded] = useState(false)
  const items = useMemo(
    () => list.filter(({ currency }) => !hiddenIds.includes(currency.id)),
    [list, hiddenIds],
  )
  const isCompact = showFirst + SPARE_ROWS > list.length
  return {
    count: items.length,
    items: isCompact || isExpanded ? items : items.slice(0, showFirst),
    isExpanded,
    toggle: isCompact ? undefined : () => setExpanded(!isExpanded),
  }
}

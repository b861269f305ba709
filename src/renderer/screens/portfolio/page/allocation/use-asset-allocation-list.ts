import { useState } from 'react'
import { useShownDistribution } from '#renderer/screens/balance/use-asset-distribution.ts'

/** So few more rows are not worth a button. */
const SPARE_ROWS = 3

export function useAssetAllocationList() {
  const { list, showFirst } = useShownDistribution()
  const [isExpanded, setExpanded] = useState(false)
  const isCompact = showFirst + SPARE_ROWS > list.length
  return {
    count: list.length,
    items: isCompact || isExpanded ? list : list.slice(0, showFirst),
    isExpanded,
    toggle: isCompact ? undefined : () => setExpanded(!isExpanded),
  }
}

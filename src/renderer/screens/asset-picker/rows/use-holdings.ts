import { useMemo } from 'react'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { useAssetDistribution } from '#renderer/screens/balance/use-asset-distribution.ts'

/** What the user holds of each currency, by its id. Amounts are in smallest units. */
export type Holdings = ReadonlyMap<string, Pick<DistributionItem, 'amount' | 'countervalue'>>

export function useHoldings(): Holdings {
  const { list } = useAssetDistribution()
  return useMemo(() => new Map(list.map(item => [item.currency.id, item])), [list])
}

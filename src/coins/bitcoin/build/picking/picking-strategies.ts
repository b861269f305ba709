import { UtxoPickingStrategy } from '../../transaction.ts'
import { pickCoinSelect } from './coin-select.ts'
import { pickDeepFirst, pickMerge } from './pick-in-order.ts'
import type { PickingStrategy } from './picking-strategy.ts'

const strategies: Record<UtxoPickingStrategy, PickingStrategy> = {
  [UtxoPickingStrategy.DEEP_OUTPUTS_FIRST]: pickDeepFirst,
  [UtxoPickingStrategy.OPTIMIZE_SIZE]: pickCoinSelect,
  [UtxoPickingStrategy.MERGE_OUTPUTS]: pickMerge,
  [UtxoPickingStrategy.CUSTOM]: pickDeepFirst,
}

export function getPickingStrategy(strategy: UtxoPickingStrategy): PickingStrategy {
  const pick = strategies[strategy]
  // Transactions of embedded apps and of older versions come as plain data.
  if (!pick) throw new Error('Unsupported Bitcoin UTXO picking strategy')
  return pick
}

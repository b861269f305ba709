import { log } from '#core/log/log.ts'
import type { BitcoinOutput } from '../../transaction-ends.ts'
import { toSatoshis } from '../satoshis.ts'
import {
  listWorthwhile,
  type PaymentNeed,
  type PickedUtxos,
  type PickingStrategy,
  settlePicked,
} from './picking-strategy.ts'

/** Spends the oldest outputs first, and those that no block holds last. */
export const pickDeepFirst = pickInOrder('Deepfirst', (one, other) => depthOf(one) - depthOf(other))

/** Spends the smallest outputs first, which leaves the account with fewer of them. */
export const pickMerge = pickInOrder(
  'Merge',
  (one, other) => one.value.comparedTo(other.value) ?? 0,
)

/** Spends as few outputs as can pay. */
export const pickLargest = pickInOrder(
  'Largest',
  (one, other) => other.value.comparedTo(one.value) ?? 0,
)

function pickInOrder(
  name: string,
  order: (one: BitcoinOutput, other: BitcoinOutput) => number,
): PickingStrategy {
  return (utxos, need) => {
    log('picking strategy', name)
    const sorted = utxos.toSorted(order)
    // Small outputs on the way may have eaten up what the others could pay.
    return (
      takeUntilCovered(sorted, need) ??
      takeUntilCovered(listWorthwhile(sorted, need.inputFee), need)
    )
  }
}

function takeUntilCovered(utxos: BitcoinOutput[], need: PaymentNeed): PickedUtxos | undefined {
  let total = 0n
  const last = utxos.findIndex(({ value }, index) => {
    total += toSatoshis(value)
    return total - need.amount >= need.feeOf(index + 1, false)
  })
  return last < 0 ? undefined : settlePicked(utxos.slice(0, last + 1), need)
}

function depthOf({ blockHeight }: BitcoinOutput): number {
  return blockHeight ?? Number.MAX_SAFE_INTEGER
}

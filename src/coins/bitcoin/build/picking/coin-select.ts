import { log } from '#core/log/log.ts'
import { sumValues, toSatoshis } from '../satoshis.ts'
import { pickDeepFirst } from './pick-in-order.ts'
import {
  listWorthwhile,
  type PaymentNeed,
  type PickingStrategy,
  settlePicked,
} from './picking-strategy.ts'

/** Ends the search in large accounts, where the first finds are good already. */
const MOST_STEPS = 100_000

/** Looks for the outputs that pay the least fee, best of all without any change. */
export const pickCoinSelect: PickingStrategy = (utxos, need) => {
  log('picking strategy', 'Coinselect')
  const largestFirst = listWorthwhile(utxos, need.inputFee)
    .toSorted((one, other) => one.value.comparedTo(other.value) ?? 0)
    .reverse()
  const most = sumValues(largestFirst) - need.amount
  if (most < need.feeOf(largestFirst.length, false)) return undefined
  const cheapest = findCheapest(
    largestFirst.map(({ value }) => toSatoshis(value)),
    need,
  )
  if (!cheapest) return pickDeepFirst(utxos, need)
  return settlePicked(
    largestFirst.filter((_, index) => cheapest.has(index)),
    need,
  )
}

/** Branch and bound: with each value, then without it, but never with more than it takes. */
function findCheapest(values: bigint[], { amount, feeOf }: PaymentNeed): Set<number> | undefined {
  const taken: number[] = []
  let total = 0n
  let next = 0
  let cheapest: { cost: number; taken: number[] } | undefined
  for (let step = 0; step < MOST_STEPS; step++) {
    const rest = total - amount
    const isCovered = rest >= feeOf(taken.length, false)
    if (isCovered) {
      const cost = Math.min(Number(rest), feeOf(taken.length, true))
      if (!cheapest || cost <= cheapest.cost) cheapest = { cost, taken: [...taken] }
    }
    const value = values[next]
    if (!isCovered && value !== undefined) {
      total += value
      taken.push(next++)
      continue
    }
    const last = taken.pop()
    if (last === undefined) break
    total -= values[last] ?? 0n
    next = last + 1
  }
  return cheapest && new Set(cheapest.taken)
}

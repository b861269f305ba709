import { BigNumber } from '#core/amounts/big-number.ts'
import { InfrastructureError } from '../errors.ts'
import type { BitcoinNetworkInfo, FeeSpeed } from '../transaction.ts'
import { getExplorer } from './currency-explorer.ts'
import type { Explorer } from './explorer.ts'

/** In the order of `computeFeeLevels`. */
export const speeds: FeeSpeed[] = ['fast', 'medium', 'slow']
const DEFAULT_SPEED = 1

/** The fees to choose from, fastest first. Each is above what nodes ask at least. */
export async function getNetworkInfo(currencyId: string): Promise<BitcoinNetworkInfo> {
  const explorer = getExplorer(currencyId)
  const [fees, { relayFee }] = await Promise.all([explorer.getFees(), explorer.getRelayFees()])
  const levels = computeFeeLevels(fees, relayFee)
  const items = speeds.map((speed, position) => ({
    key: String(position),
    speed,
    feePerByte: new BigNumber(levels[position] ?? 0),
  }))
  return {
    family: 'bitcoin',
    feeItems: { items, defaultFeePerByte: new BigNumber(levels[DEFAULT_SPEED] ?? 0) },
    relayFeePerByte: currencyId === 'bitcoin' ? BigNumber.max(relayFee, 1) : relayFee,
  }
}

/** One rate for each speed, in whole satoshis per virtual byte, from the explorer's estimates. */
export function computeFeeLevels(fees: Record<string, unknown>, relayFee: BigNumber): number[] {
  const estimates = Object.entries(fees)
    .filter((entry): entry is [string, number] => /^\d+$/.test(entry[0]) && isRate(entry[1]))
    .sort(([one], [other]) => Number(one) - Number(other))
    .map(([, rate]) => Math.ceil(rate / 1000))
  if (estimates.length !== speeds.length) {
    throw new InfrastructureError(`${estimates.length} fee estimates`)
  }
  const floor = relayFee.plus(1).toNumber()
  return spread(spread(estimates).map(rate => Math.ceil(Math.max(rate, floor))))
}

/** Raises those that are not above the next slower one. */
function spread(rates: number[]): number[] {
  let least = 0
  const slowestFirst = rates.toReversed().map(rate => {
    const raised = Math.max(rate, least)
    least = raised + 1
    return raised
  })
  return slowestFirst.reverse()
}

function isRate(value: unknown): boolean {
  return typeof value === 'number' && Number.isFinite(value)
}

/**
 * What each byte of a replacement has to add to the fee of what it replaces. The configuration may
 * ask for a share of the old rate on top of what nodes ask.
 */
export async function getIncrementalRelayFeeRate(
  explorer: Pick<Explorer, 'getRelayFees'>,
  oldFeeRate = new BigNumber(0),
  bumpRatio = 0,
): Promise<BigNumber> {
  const { incrementalFee } = await explorer.getRelayFees()
  return BigNumber.max(incrementalFee, oldFeeRate.times(bumpRatio))
}

import { BigNumber } from '#core/amounts/big-number.ts'
import type { Explorer } from '../../node/explorer.ts'
import { getIncrementalRelayFeeRate } from '../../node/network-info.ts'
import type { SpendingTransaction } from './spending-transaction.ts'

/** Inputs from here on do not let their transaction be replaced (BIP 125). */
const RBF_SEQUENCE_THRESHOLD = 0xfffffffe

/** What a replacement pays at least. Fees are in satoshis, rates in satoshis per virtual byte. */
export type ReplacementFloor = {
  oldFeeRate: number
  leastFee: number
  leastFeeRate: number
}

/** The bump ratio is the share of the old fee rate by which the new one has to be above it. */
export async function getReplacementFloor(
  explorer: Explorer,
  replaced: SpendingTransaction,
  bumpRatio: number,
): Promise<ReplacementFloor> {
  if (replaced.inputs.every(({ sequence }) => sequence >= RBF_SEQUENCE_THRESHOLD))
    throw new Error('Transaction is not RBF-enabled')
  const oldFeeRate = new BigNumber(rateOf(replaced))
  const increase = await getIncrementalRelayFeeRate(explorer, oldFeeRate, bumpRatio)
  return computeReplacementFloor(replaced, increase.toNumber())
}

type Priced = Pick<SpendingTransaction, 'fee' | 'virtualSize'>

/** Both the fee and its rate have to rise. */
export function computeReplacementFloor(replaced: Priced, rateIncrease: number): ReplacementFloor {
  const { fee, virtualSize } = replaced
  const oldFeeRate = rateOf(replaced)
  const leastFee = Math.max(
    fee + 1,
    fee + Math.ceil(rateIncrease * virtualSize),
    Math.ceil((oldFeeRate + rateIncrease) * virtualSize),
  )
  const leastFeeRate = Math.max(Math.ceil(leastFee / virtualSize), oldFeeRate + 1)
  return { oldFeeRate, leastFee, leastFeeRate }
}

function rateOf({ fee, virtualSize }: Priced): number {
  return Math.ceil(fee / virtualSize)
}

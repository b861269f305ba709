import { BigNumber } from '#core/amounts/big-number.ts'
import { toBigInt } from '#core/generic-bridge/integer-amounts.ts'
import type { CoinApiContext, Fees, Intent } from '#core/model/coin-api.ts'
import { readCantonConfig, UNIT_DECIMALS } from '../config.ts'

const COIN = 10n ** BigInt(UNIT_DECIMALS)

/** Up to which amount each part of it is charged, and as which part of itself. */
const tiers: [limit: bigint | undefined, divisor: bigint][] = [
  [100n * 100n * COIN, 100n],
  [1000n * 100n * COIN, 1000n],
  [1_000_000n * 100n * COIN, 10_000n],
  [undefined, 100_000n],
]

export function estimateCantonFee(amount: bigint, fixed?: number): bigint {
  if (fixed !== undefined) return toBigInt(new BigNumber(fixed).shiftedBy(UNIT_DECIMALS))
  let charged = 0n
  return tiers.reduce((fee, [limit = amount, divisor]) => {
    const part = (amount < limit ? amount : limit) - charged
    if (part <= 0n) return fee
    charged += part
    return fee + part / divisor
  }, COIN)
}

/** Only who sends pays: a new account could not accept its first coins otherwise. */
export async function estimateFees(
  context: CoinApiContext,
  { type, amount, sender, recipient }: Intent,
): Promise<Fees> {
  if (type !== 'send') return { value: 0n }
  const { fee } = await readCantonConfig(context)
  // Who joins coins moves none: with the rest of the fee, many would stay apart.
  return { value: estimateCantonFee(recipient === sender ? 0n : amount, fee) }
}

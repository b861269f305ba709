import type { CoinApiContext, Fees } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { fetchPaymentCost } from '../node/ask-node.ts'

/** In motes. */
export const CASPER_DEFAULT_FEE = 100_000_000n

/** A node that does not tell its rules takes no more than the usual fee. */
export async function estimateFees(context: CoinApiContext): Promise<Fees> {
  const limit = await ifTold(fetchPaymentCost(context))
  const source = limit === undefined ? 'fallback' : 'chainspec'
  return { value: limit ?? CASPER_DEFAULT_FEE, parameters: { source, lane: 'native_mint' } }
}

import { estimateTransactionByteLength, serializePayload } from '@stacks/transactions'
import { getEnv } from '#core/env/env.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { CoinApiContext, FeeEstimateOptions, Fees } from '#core/model/coin-api.ts'
import { type HttpFailure, isHttpError } from '#core/network/network-errors.ts'
import type { StacksIntent } from '../intent.ts'
import { fetchFeeOfPayload, fetchTransferFeeRate } from '../node/ask-indexer.ts'
import { buildForEstimate } from './craft-transaction.ts'

export async function estimateFees(
  _context: CoinApiContext,
  intent: StacksIntent,
  { customFeesParameters: { fee } = {} }: FeeEstimateOptions = {},
): Promise<Fees> {
  if (typeof fee === 'bigint' && fee > 0n && getEnv('API_STACKS_SKIP_FEE_ESTIMATE')) {
    return { value: fee }
  }
  const transaction = await buildForEstimate(intent)
  const length = estimateTransactionByteLength(transaction)
  try {
    return { value: await fetchFeeOfPayload(serializePayload(transaction.payload), length) }
  } catch (error) {
    if (!hasNoEstimate(error)) throw error
    return { value: BigInt(Math.ceil((await fetchTransferFeeRate()) * length)) }
  }
}

/** Older nodes do not estimate, and others have not seen such a transaction yet. */
function hasNoEstimate(error: unknown): boolean {
  if (!isHttpError(error)) return false
  const { status, body }: HttpFailure = error
  const text = `${toError(error).message} ${JSON.stringify(body ?? '')}`
  return status === 404 || (status === 400 && /NoEstimateAvailable/.test(text))
}

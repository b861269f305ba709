import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { BASE_FEE, type StellarConfig } from '../config.ts'
import { askHorizon } from './ask-horizon.ts'

export type NetworkCongestionLevel = 'LOW' | 'MEDIUM' | 'HIGH'

type FeeStats = { recommendedFee: bigint; congestion: NetworkCongestionLevel }

type FeeRecord = { ledger_capacity_usage: string; fee_charged: { mode: string } }

/** Screens need them at every key. Without an answer, the smallest fee mostly does. */
export const fetchFeeStats = createAsyncCache(
  async (context: CoinApiContext): Promise<FeeStats> => {
    const { useStaticFees }: StellarConfig = await context.config()
    if (useStaticFees) return { recommendedFee: BASE_FEE, congestion: 'LOW' }
    try {
      const stats = await askHorizon<FeeRecord>(context, '/fee_stats')
      const usage = Number(stats.ledger_capacity_usage)
      const usual = BigInt(stats.fee_charged.mode)
      return {
        recommendedFee: usual > BASE_FEE ? usual : BASE_FEE,
        congestion: usage > 0.75 ? 'HIGH' : usage > 0.5 ? 'MEDIUM' : 'LOW',
      }
    } catch (error) {
      context.logger('stellar', 'no fee statistics', error)
      return { recommendedFee: BASE_FEE, congestion: 'MEDIUM' }
    }
  },
  ({ currencyId }) => currencyId,
  { ttl: 10_000 },
)

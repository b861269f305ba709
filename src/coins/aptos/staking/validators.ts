import { BigNumber } from '#core/amounts/big-number.ts'
import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext, Validator } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { askIndexer } from '../node/ask-indexer.ts'
import { view } from '../node/ask-node.ts'

type PoolRow = {
  current_pool_balance?: {
    staking_pool_address: string
    operator_commission_percentage: string | number
    total_coins: string | number
    total_shares: string | number
  }
  staking_pool_metadata?: { operator_aptos_name: { domain_with_suffix: string }[] }
}

type PoolRows = { current_delegator_balances: PoolRow[] }

const REQUESTS_AT_ONCE = 8

/**
 * The delegation pools. `details.nextUnlock`: when coins that people take back become free, in seconds
 * since 1970. `details.shares`: into how many parts the pool's coins are divided.
 */
export const getValidators = createAsyncCache(
  async (context: Pick<CoinApiContext, 'currencyId'>): Promise<Validator[]> => {
    const { current_delegator_balances: rows } = await askIndexer<PoolRows>(
      context,
      `query Validators {
        current_delegator_balances(
          where: { current_pool_balance: { total_coins: { _gt: "0" } } }, distinct_on: pool_address
        ) {
          current_pool_balance {
            staking_pool_address operator_commission_percentage total_coins total_shares
          }
          staking_pool_metadata { operator_aptos_name { domain_with_suffix } }
        }
      }`,
    )
    const read = async (row: PoolRow): Promise<Validator[]> => {
      const { current_pool_balance: pool, staking_pool_metadata: about } = row
      if (!pool) return []
      const address = pool.staking_pool_address
      const [nextUnlock] = await view(context, '0x1::stake::get_lockup_secs', [address])
      const validator = {
        address,
        name: about?.operator_aptos_name[0]?.domain_with_suffix ?? address,
        // In hundredths of a percent.
        commissionRate: new BigNumber(pool.operator_commission_percentage).div(10_000).toFixed(),
        balance: BigInt(pool.total_coins),
        details: { nextUnlock: Number(nextUnlock ?? 0), shares: String(pool.total_shares) },
      }
      return [validator]
    }
    return readRecords('aptos validators', rows, read, REQUESTS_AT_ONCE)
  },
  ({ currencyId }) => currencyId,
)

/** Such as "1d 2h 5m" or "7m"; nothing once the time has come. */
export function formatUnlockTime(seconds: number, now = Date.now()): string | undefined {
  if (seconds * 1000 <= now) return undefined
  const minutes = Math.max(1, Math.floor((seconds * 1000 - now) / 60_000))
  const parts = [
    `${Math.floor(minutes / 1440)}d`,
    `${Math.floor((minutes % 1440) / 60)}h`,
    `${minutes % 60}m`,
  ]
  return parts.slice(minutes >= 1440 ? 0 : minutes >= 60 ? 1 : 2).join(' ')
}

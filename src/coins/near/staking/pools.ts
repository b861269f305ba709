import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { viewContract } from '../node/ask-node.ts'
import { fetchPools } from '../node/indexer.ts'
import { listOwnPools } from './own-pools.ts'

export type PoolPosition = { pool: string; staked: bigint; pending: bigint; available: bigint }

/** One sync asks in several places. */
export const listPools = createAsyncCache(
  async (context: CoinApiContext, address: string): Promise<string[]> => [
    ...new Set([...(await fetchPools(context, address)), ...listOwnPools(address)]),
  ],
  (_context, address) => address,
  { ttl: 1000 },
)

const poolAccount = z.object({
  staked_balance: exactNumber,
  unstaked_balance: exactNumber,
  can_withdraw: z.boolean(),
})

/** What the account has in each pool at a block. All that is taken back becomes free at once. */
export async function getNearStakingPositions(
  context: CoinApiContext,
  address: string,
  blockHash: string,
): Promise<PoolPosition[]> {
  const pools = await listPools(context, address)
  const args = { account_id: address }
  const positions = await Promise.all(
    pools.map(async (pool): Promise<PoolPosition> => {
      const held = await viewContract(context, poolAccount, pool, 'get_account', args, blockHash)
      const { staked_balance: staked = 0n, unstaked_balance: back = 0n } = held ?? {}
      const [pending, available] = held?.can_withdraw ? [0n, back] : [back, 0n]
      return { pool, staked, pending, available }
    }),
  )
  return positions.filter(({ staked, pending, available }) => staked + pending + available > 0n)
}

import { getEnv } from '#core/env/env.ts'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { normalizeAptosAddress } from '../address.ts'
import { askIndexer } from '../node/ask-indexer.ts'
import { view } from '../node/ask-node.ts'

/** What an account has in one delegation pool. */
export type Position = {
  pool: string
  active: bigint
  /** Waits for the end of the pool's period. */
  pendingInactive: bigint
  /** Can be withdrawn. */
  inactive: bigint
}

type PoolRows = { current_delegator_balances: { pool_address: string }[] }

/** Of all pools that the account ever had coins in, however old the transactions are. */
export const listPositions = shareReads(async (context, address): Promise<Position[]> => {
  if (!getEnv('APTOS_ENABLE_STAKING')) return []
  const { current_delegator_balances: rows } = await askIndexer<PoolRows>(
    context,
    `query Pools($address: String!) {
      current_delegator_balances(
        where: { delegator_address: { _eq: $address } }, distinct_on: pool_address
      ) { pool_address }
    }`,
    { address: normalizeAptosAddress(address) },
  )
  const positions: Position[] = []
  for (const { pool_address: pool } of rows) {
    positions.push(await readPosition(context, pool, address))
  }
  return positions.filter(({ active, pendingInactive, inactive }) => {
    return active + pendingInactive + inactive > 0n
  })
})

export async function readPosition(
  context: CoinApiContext,
  pool: string,
  address: string,
): Promise<Position> {
  const amounts = await view(context, '0x1::delegation_pool::get_stake', [pool, address])
  const [active = 0n, inactive = 0n, pendingInactive = 0n] = amounts.map(amount =>
    exactNumber.parse(amount),
  )
  return { pool, active, inactive, pendingInactive }
}

export type StakingMode = 'stake' | 'unstake' | 'restake' | 'withdraw'

/** What each way back takes from. */
const parts = { unstake: 'active', restake: 'pendingInactive', withdraw: 'inactive' } as const

export type TakingMode = keyof typeof parts

export const isTakingMode = (mode: string | undefined): mode is TakingMode =>
  mode !== undefined && mode in parts

export const getStakedAmountForMode = <Amount>(
  position: Record<(typeof parts)[TakingMode], Amount>,
  mode: TakingMode,
): Amount => position[parts[mode]]

import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import { readTogether } from '#core/generic-bridge/reading/chain-balances.ts'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { isHttpError, isOutage } from '#core/network/network-errors.ts'
import { normalizeAptosAddress } from '../address.ts'
import { askIndexer } from '../node/ask-indexer.ts'
import { APT, getFromNode, view } from '../node/ask-node.ts'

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

/** The free coins, and the stakes: the balance and the list of stakes are made of one answer. */
export const readCoins = shareReads((context, address) =>
  readTogether(
    async () => exactNumber.parse((await view(context, '0x1::coin::balance', [address], [APT]))[0]),
    () => listPositions(context, address),
  ),
)

/** Of all pools that the account ever had coins in, however old the transactions are. */
async function listPositions(context: CoinApiContext, address: string): Promise<Position[]> {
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
  const pools = [...rows.map(row => row.pool_address), ...(await listNewPools(context, address))]
  const positions: Position[] = []
  for (const pool of new Set(pools.map(normalizeAptosAddress))) {
    positions.push(await readPosition(context, pool, address))
  }
  return positions.filter(({ active, pendingInactive, inactive }) => {
    return active + pendingInactive + inactive > 0n
  })
}

const newStake = z.object({
  success: z.literal(true),
  payload: z.object({
    function: z.literal('0x1::delegation_pool::add_stake'),
    arguments: z.tuple([z.string()], z.unknown()),
  }),
})

/** The indexer lists them late. Unverified: nodes give the newest transactions of an account first. */
async function listNewPools(context: CoinApiContext, address: string): Promise<string[]> {
  try {
    const sent = await getFromNode(context, `/accounts/${address}/transactions?limit=5`)
    const stakes = z.array(z.unknown()).parse(sent)
    return stakes.flatMap(one => newStake.safeParse(one).data?.payload.arguments[0] ?? [])
  } catch (error) {
    // Of an account that has sent none, or so long ago that the node has forgotten.
    if (isHttpError(error) && !isOutage(error)) return []
    throw error
  }
}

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

import { positive } from '#core/generic-bridge/integer-amounts.ts'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { getNearAccount, type NodeAccount } from '../node/ask-node.ts'
import { fetchNearProtocolConfig } from '../node/protocol-costs.ts'
import { STAKING_THRESHOLD } from '../staking/limits.ts'
import { getNearStakingPositions, type PoolPosition } from '../staking/pools.ts'

/** The whole balance first, then what is in pools, and what can be done with that. */
export const getNearBalances = shareReads(async (context, address): Promise<Balance[]> => {
  const asset = { type: 'native' }
  const account = await getNearAccount(context, address)
  if (!account) return [{ value: 0n, asset, locked: 0n }]
  // At the same block: what moves between two questions would count twice, or not at all.
  const [positions, storage] = await Promise.all([
    getNearStakingPositions(context, address, account.block_hash),
    getStorageDeposit(context, account),
  ])
  const staked = positions.reduce(
    (sum, { staked, pending, available }) => sum + staked + pending + available,
    0n,
  )
  const free = positive(account.amount - storage)
  const value = account.amount + staked
  return [
    { value, asset, locked: value - free },
    ...positions.flatMap(position => toStakes(address, position)),
  ]
})

/** So much is free of charge. A plain account takes 182 bytes. */
const FREE_BYTES = 770

/** Of a byte, in yoctoNEAR, when the node tells nothing else: no account stands still for it. */
const USUAL_COST = 10n ** 19n

async function getStorageDeposit(context: CoinApiContext, { storage_usage }: NodeAccount) {
  if (storage_usage <= FREE_BYTES) return 0n
  const costs = await ifTold(fetchNearProtocolConfig(context))
  return BigInt(storage_usage) * (costs?.storageCost ?? USUAL_COST)
}

function toStakes(address: string, { pool, staked, pending, available }: PoolPosition): Balance[] {
  const asset = { type: 'native' }
  const toStake = (part: string, state: string, amount: bigint, actions: string[]): Balance => ({
    value: amount,
    asset,
    stake: {
      uid: `${address}:${pool}:${part}`,
      address,
      delegate: pool,
      state,
      asset,
      amount,
      actions,
    },
  })
  return [
    ...(staked >= STAKING_THRESHOLD ? [toStake('staked', 'active', staked, ['unstake'])] : []),
    ...(pending > 0n ? [toStake('pending', 'deactivating', pending, [])] : []),
    ...(available >= STAKING_THRESHOLD
      ? [toStake('available', 'withdrawable', available, ['withdraw'])]
      : []),
  ]
}

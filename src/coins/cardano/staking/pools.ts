import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { Validator } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import type { CardanoConfig } from '../config.ts'
import { type EpochParams, getEpochParams } from '../node/epoch-params.ts'
import { type CardanoPool, getPools } from '../node/indexer.ts'

const PAGE_SIZE = 100

/** All pools, with what they yield in a year where the figures of the epoch are there. */
export async function getCardanoValidators(config: CardanoConfig): Promise<Validator[]> {
  const [pools, epoch] = await Promise.all([listPools(config), ifTold(getEpochParams(config))])
  return pools.flatMap(pool => {
    const { poolId, name, ticker, website, liveStake, margin } = pool
    if (!/^\d+$/.test(String(liveStake))) return []
    const apy = epoch ? computeYield(pool, epoch) : 0
    return [
      {
        id: poolId,
        address: poolId,
        name: name || ticker || poolId,
        balance: BigInt(liveStake),
        // Pools name percents, this wallet's lists a share.
        commissionRate: String(Number(margin) / 100),
        ...(website && { url: website }),
        ...(apy > 0 && { apy }),
      },
    ]
  })
}

const listPools = (config: CardanoConfig): Promise<CardanoPool[]> =>
  readAllPages(async (pageNo = '1') => {
    const { pools, isLast } = await getPools(config, '', Number(pageNo), PAGE_SIZE)
    return { items: pools, next: isLast ? undefined : String(Number(pageNo) + 1) }
  })

/** All lovelace that will ever be. */
const MAX_SUPPLY = 45e15
/** Beyond one part in 500 of all, a pool's stake earns nothing. */
const SATURATION = 1 / 500
const EPOCHS_A_YEAR = 73.05

/** Of what is staked, in a year, as a share. 0 for a pool that has closed or earns nothing. */
function computeYield(
  pool: Pick<CardanoPool, 'liveStake' | 'pledge' | 'cost' | 'margin' | 'retiredEpoch'>,
  { number = 0, reserves, activeStake, params }: EpochParams,
): number {
  const { retiredEpoch } = pool
  if (!reserves || !activeStake || (retiredEpoch && retiredEpoch <= number)) return 0
  const circulating = MAX_SUPPLY - Number(reserves)
  const stake = Number(pool.liveStake)
  if (circulating <= 0 || stake <= 0) return 0

  const { a0 = 0, rho = 0, tau = 0 } = params ?? {}
  const pot = Number(reserves) * rho * (1 - tau)
  const share = Math.min(stake / circulating, SATURATION)
  const pledged = Math.min(Number(pool.pledge) / circulating, SATURATION)
  const bonus =
    pledged * a0 * ((share - (pledged * (SATURATION - share)) / SATURATION) / SATURATION)
  const reward = (pot * (share + bonus)) / (1 + a0) - Number(pool.cost)
  if (reward <= 0) return 0
  const margin = Math.min(Math.max(Number(pool.margin) / 100 || 0, 0), 1)
  return (1 + (reward * (1 - margin)) / stake) ** EPOCHS_A_YEAR - 1
}

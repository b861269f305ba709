import { bcs } from '@mysten/sui/bcs'
import type { ClientWithCoreApi } from '@mysten/sui/client'
import { groupBy } from '#core/collections/group-by.ts'
import { log } from '#core/log/log.ts'
import type { CoinApiContext, Stake } from '#core/model/coin-api.ts'
import { paginateWithCursorRestart } from '../node/paginate-with-cursor-restart.ts'
import { askSuiNode, type SuiStakingPool } from '../node/sui-node.ts'
import {
  fetchExchangeRates,
  getRateKey,
  type SuiExchangeRate,
  withFirstPrice,
} from './exchange-rates.ts'

/** One stake, which is an object of its own. */
export type StakedSui = { id: string; poolId: string; activationEpoch: bigint; principal: bigint }

const STAKED_SUI = '0x3::staking_pool::StakedSui'
const PAGE_SIZE = 50

const StakedSuiObject = bcs.struct('StakedSui', {
  id: bcs.Address,
  poolId: bcs.Address,
  activationEpoch: bcs.u64(),
  principal: bcs.u64(),
})

export async function listStakedSui(
  { core }: ClientWithCoreApi,
  owner: string,
): Promise<StakedSui[]> {
  const objects = await paginateWithCursorRestart('stakes', async cursor => {
    const page = await core.listOwnedObjects({
      owner,
      type: STAKED_SUI,
      limit: PAGE_SIZE,
      cursor,
      include: { content: true },
    })
    return { ...page, items: page.objects }
  })
  return objects.flatMap(({ objectId, content }) => {
    try {
      const { activationEpoch, principal, ...stake } = StakedSuiObject.parse(content)
      return [{ ...stake, activationEpoch: BigInt(activationEpoch), principal: BigInt(principal) }]
    } catch {
      log('warn', 'sui:malformed-stake', { objectId })
      return []
    }
  })
}

/** Those with one validator stand together. */
export function getStakes(context: CoinApiContext, owner: string): Promise<Stake[]> {
  return askSuiNode(context, async node => {
    const [objects, { epoch, validators }] = await Promise.all([
      listStakedSui(node.client, owner),
      node.getSystemState(),
    ])
    const byPool = new Map(validators.map(validator => [validator.pool.id, validator]))
    const getActivationRate = ({ poolId, activationEpoch }: StakedSui) => ({
      table: byPool.get(poolId)?.pool.exchangeRatesId ?? '',
      epoch: activationEpoch,
    })
    const earning = objects.filter(
      stake => stake.activationEpoch <= epoch && byPool.has(stake.poolId),
    )
    const rates = await fetchExchangeRates(node, 'stakes-reward', earning.map(getActivationRate))

    return [...groupBy(objects, ({ poolId }) => poolId)].flatMap(([poolId, stakes]) => {
      const validator = byPool.get(poolId)
      if (!validator) {
        const firstStakeId = stakes[0]?.id
        log('warn', `sui-${node.transport}:orphan-pool`, { poolId, firstStakeId })
      }
      return stakes.map((stake): Stake => {
        const isActive = stake.activationEpoch <= epoch
        const rate = rates.get(getRateKey(getActivationRate(stake)))
        return {
          uid: stake.id,
          address: owner,
          ...(validator && { delegate: validator.suiAddress }),
          state: isActive ? 'active' : 'activating',
          asset: { type: 'native' },
          amount: stake.principal,
          amountRewarded:
            isActive && validator && rate ? computeReward(stake, rate, validator.pool) : 0n,
          actions: ['undelegate'],
          details: validator ? { validatorName: validator.name } : {},
        }
      })
    })
  })
}

/** What the stake's shares of the pool have gained since they were bought. */
export function computeReward(
  { principal }: Pick<StakedSui, 'principal'>,
  then: SuiExchangeRate,
  now: Pick<SuiStakingPool, 'suiAmount' | 'poolTokenAmount'>,
): bigint {
  const { suiAmount, poolTokenAmount } = withFirstPrice(then)
  if (suiAmount === 0n || now.poolTokenAmount === 0n) return 0n
  const shares = (principal * poolTokenAmount) / suiAmount
  const value = (shares * now.suiAmount) / now.poolTokenAmount
  return value > principal ? value - principal : 0n
}

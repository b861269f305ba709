import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { askLcd } from '#core/generic-bridge/reading/cosmos-lcd.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { getCosmosChain } from '../config.ts'
import { getLcd } from './ask-node.ts'

const stakingParams = z.object({
  params: z.object({
    /** "1814400s" */
    unbonding_time: z.string().regex(/^\d+(\.\d+)?s$/),
    max_entries: z.coerce.number(),
  }),
})

const authParams = z.object({ params: z.object({ max_memo_characters: z.coerce.number() }) })

const DAY = 24 * 60 * 60

/** Bitcoin has confirmed the epoch by then. Babylon's own settings name a longer time. */
export const BABYLON_UNBONDING_DAYS = 2

export type StakingLimits = {
  unbondingDays: number
  /** So many times a stake can be on its way back from one validator, or between the same two. */
  mostEntries: number
}

const readStakingLimits = createAsyncCache(
  async (currencyId: string, lcd: string): Promise<StakingLimits> => {
    const { params } = await askLcd(lcd, stakingParams, '/cosmos/staking/v1beta1/params')
    const days = Math.ceil(Number.parseFloat(params.unbonding_time) / DAY)
    return {
      unbondingDays: getCosmosChain(currencyId).hasEpochs ? BABYLON_UNBONDING_DAYS : days,
      mostEntries: params.max_entries,
    }
  },
)

const readMemoLimit = createAsyncCache(async (lcd: string): Promise<number> => {
  const { params } = await askLcd(lcd, authParams, '/cosmos/auth/v1beta1/params')
  return params.max_memo_characters
})

export const getStakingLimits = async (context: CoinApiContext): Promise<StakingLimits> =>
  readStakingLimits(context.currencyId, await getLcd(context))

/** In bytes. */
export const getMemoLimit = async (context: CoinApiContext): Promise<number> =>
  readMemoLimit(await getLcd(context))

import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext, Validator } from '#core/model/coin-api.ts'
import { loadRuntime } from '../node/runtime.ts'
import { readEntries, readMap } from '../node/storage.ts'
import type { ActiveEra } from './stakes.ts'

type Preferences = { commission: number; blocked: boolean }
type Overview = { total: bigint; nominator_count: number }

/** What the chain tells of a validator beside its stake. It knows no names. */
export type PolkadotValidatorDetails = {
  isElected: boolean
  /** Takes nobody new. */
  isBlocked: boolean
  nominatorsCount: number
}

const BILLION = 1_000_000_000

/** Those who earn in the present era come first. */
export const getValidators = createAsyncCache(
  async (context: CoinApiContext): Promise<Validator[]> => {
    const runtime = await loadRuntime(context)
    const [era] = await readEntries<[ActiveEra | undefined]>(context, runtime, [
      'Staking',
      'ActiveEra',
    ])
    if (!era) return []
    const [all, elected] = await Promise.all([
      readMap<Preferences>(context, runtime, 'Staking', 'Validators'),
      readMap<Overview>(context, runtime, 'Staking', 'ErasStakersOverview', era.index),
    ])
    const overviews = new Map(elected.map(({ keys, value }) => [keys[1], value]))
    return all
      .map(({ keys: [address], value: { commission, blocked } }): Validator => {
        const overview = overviews.get(address)
        const details: PolkadotValidatorDetails = {
          isElected: !!overview,
          isBlocked: blocked,
          nominatorsCount: overview?.nominator_count ?? 0,
        }
        return {
          address: String(address),
          balance: overview?.total ?? 0n,
          commissionRate: String(commission / BILLION),
          details,
        }
      })
      .sort((a, b) => Number(b.details?.isElected) - Number(a.details?.isElected))
  },
  ({ currencyId }) => currencyId,
  { ttl: 30 * 60 * 1000 },
)

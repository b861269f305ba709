import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import type { Runtime } from '../node/runtime.ts'
import { readEntries, readStored } from '../node/storage.ts'

export type PolkadotNomination = {
  address: string
  /** As much of the stake as backs this validator in the present era. */
  value: bigint
  /** Null for who is no validator any more. */
  status: 'active' | 'inactive' | 'waiting' | null
}

type Choice = { address: string; era: number; targets: string[] }
type Overview = { page_count: number }
type Page = { others: { who: string; value: bigint }[] }

/** Who backs whom is settled when an era begins, and takes many requests to find out. */
export const readNominations = createAsyncCache(
  async (
    context: CoinApiContext,
    runtime: Runtime,
    { address, era, targets }: Choice,
  ): Promise<PolkadotNomination[]> => {
    if (targets.length === 0) return []
    const { builder } = runtime
    const overview = builder.buildStorage('Staking', 'ErasStakersOverview')
    const validators = builder.buildStorage('Staking', 'Validators')
    const stored = await readStored(context, [
      ...targets.map(target => overview.keys.enc(era, target)),
      ...targets.map(target => validators.keys.enc(target)),
    ])
    return Promise.all(
      targets.map(async (target, index): Promise<PolkadotNomination> => {
        const elected = stored[index]
        const isValidator = stored[targets.length + index] !== undefined
        if (elected === undefined) {
          return { address: target, value: 0n, status: isValidator ? 'waiting' : null }
        }
        const { page_count }: Overview = overview.value.dec(elected)
        for (let page = 0; page < page_count; page++) {
          const [backers] = await readEntries<[Page | undefined]>(context, runtime, [
            'Staking',
            'ErasStakersPaged',
            era,
            target,
            page,
          ])
          const own = backers?.others.find(({ who }) => who === address)
          if (own) return { address: target, value: own.value, status: 'active' }
        }
        return { address: target, value: 0n, status: 'inactive' }
      }),
    )
  },
  ({ currencyId }, _runtime, { address, era, targets }) =>
    [currencyId, address, era, ...targets].join(' '),
  { ttl: 60 * 60 * 1000 },
)

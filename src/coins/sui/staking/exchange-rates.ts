import { bcs } from '@mysten/sui/bcs'
import { deriveDynamicFieldID } from '@mysten/sui/utils'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { SuiNode } from '../node/sui-node.ts'

/** What the shares of a pool were worth at an epoch. */
export type SuiExchangeRate = { suiAmount: bigint; poolTokenAmount: bigint }

/** The chain writes nothing for a pool's first epoch. Unverified: a share costs one coin then. */
export const withFirstPrice = (rate: SuiExchangeRate): SuiExchangeRate =>
  rate.suiAmount || rate.poolTokenAmount ? rate : { suiAmount: 1n, poolTokenAmount: 1n }

export type WantedRate = { table: string; epoch: bigint }

const AT_ONCE = 50
const REQUESTS_AT_ONCE = 4

const RateField = bcs.struct('Field', {
  id: bcs.Address,
  name: bcs.u64(),
  value: bcs.struct('PoolTokenExchangeRate', { suiAmount: bcs.u64(), poolTokenAmount: bcs.u64() }),
})

/**
 * The known ones, by `getRateKey`. Without some of them a stake shows no reward and a validator no
 * yield, which must not stop the account.
 */
export async function fetchExchangeRates(
  { client, transport }: Pick<SuiNode, 'client' | 'transport'>,
  source: string,
  wanted: WantedRate[],
): Promise<Map<string, SuiExchangeRate>> {
  const keys = [...new Map(wanted.map(one => [getRateKey(one), one])).entries()]
  const chunks = Array.from({ length: Math.ceil(keys.length / AT_ONCE) }, (_, index) =>
    keys.slice(index * AT_ONCE, (index + 1) * AT_ONCE),
  )
  const failures: string[] = []
  const found = await mapWithConcurrencyLimit(REQUESTS_AT_ONCE, chunks, async chunk => {
    const objectIds = chunk.map(([, { table, epoch }]) =>
      deriveDynamicFieldID(table, 'u64', bcs.u64().serialize(epoch).toBytes()),
    )
    try {
      const { objects } = await client.core.getObjects({ objectIds, include: { content: true } })
      return chunk.flatMap(([key], index) => {
        const object = objects[index]
        return !object || object instanceof Error ? [] : readRate(key, object.content)
      })
    } catch (error) {
      failures.push(toError(error).message)
      return []
    }
  })
  const rates = new Map(found.flat())
  if (rates.size < keys.length) {
    log('warn', `sui-${transport}:rate-fetch-degraded`, {
      source,
      chunksFailed: failures.length,
      missing: keys.length - rates.size,
      total: keys.length,
      firstError: failures[0],
    })
  }
  return rates
}

export const getRateKey = ({ table, epoch }: WantedRate): string => `${table} ${epoch}`

function readRate(key: string, content: Uint8Array): [string, SuiExchangeRate][] {
  try {
    const { suiAmount, poolTokenAmount } = RateField.parse(content).value
    return [[key, { suiAmount: BigInt(suiAmount), poolTokenAmount: BigInt(poolTokenAmount) }]]
  } catch {
    return [] // counted as missing
  }
}

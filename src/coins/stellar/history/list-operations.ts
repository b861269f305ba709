import { z } from 'zod'
import { groupBy } from '#core/collections/group-by.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import type { StellarConfig } from '../config.ts'
import { fetchEffects, fetchOperation, fetchOperations, operationRecord } from '../node/records.ts'
import { toChainOperations } from './chain-operations.ts'

/** The id of a step holds its ledger above these bits. */
const LEDGER_BITS = 32n

const REQUESTS_AT_ONCE = 5

/** Of a record that may be odd otherwise. */
const names = z.object({
  id: operationRecord.shape.id.nullish().catch(null),
  transaction: z.object({ hash: z.string() }).nullish().catch(null),
})

/** Newest first. A page that is shorter than asked need not be the last one: only an empty one is. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { limit, cursor, minHeight }: PageOptions,
): Promise<Page<ChainOperation>> {
  const { explorer }: StellarConfig = await context.config()
  const records = await fetchOperations(context, address, {
    limit: limit ?? explorer.fetchLimit,
    cursor,
  })
  const firstWanted = BigInt(minHeight) << LEDGER_BITS
  const ids = records.flatMap(record => names.safeParse(record).data?.id ?? [])
  const oldest = ids.at(-1)
  const next = oldest && BigInt(oldest) >= firstWanted ? oldest : undefined
  const effects = await fetchEffects(context, address, next ? BigInt(next) : firstWanted, cursor)

  const known = new Set(ids)
  const missing = [...effects.keys()].filter(id => !known.has(id))
  const readOther = async (id: string) => [await fetchOperation(context, id)]
  const others = await readRecords('stellar', missing, readOther, REQUESTS_AT_ONCE)
  // Whole: of a transaction with an odd step, the others would tell a part.
  const transactions = groupBy(
    [...records, ...others],
    record => names.safeParse(record).data?.transaction?.hash ?? '',
  )
  const items = await readRecords('stellar', [...transactions.values()], group => {
    const steps = group.map(record => operationRecord.parse(record))
    const wanted = steps.filter(({ id }) => BigInt(id) >= firstWanted)
    return toChainOperations(address, wanted, effects)
  })
  return { items, next }
}

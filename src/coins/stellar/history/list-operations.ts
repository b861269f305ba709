import { groupBy } from '#core/generic-bridge/group-by.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import type { StellarConfig } from '../config.ts'
import { fetchEffects, fetchOperations, fetchOperationsById } from '../node/records.ts'
import { toChainOperations } from './chain-operations.ts'

/** The id of a step holds its ledger above these bits. */
const LEDGER_BITS = 32n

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
  const oldest = records.at(-1)
  const next = oldest && BigInt(oldest.id) >= firstWanted ? oldest.id : undefined
  const effects = await fetchEffects(context, address, next ? BigInt(next) : firstWanted, cursor)

  const known = new Set(records.map(({ id }) => id))
  const others = [...effects.keys()].filter(id => !known.has(id))
  const all = [...records, ...(await fetchOperationsById(context, others))]
  const wanted = all.filter(({ id }) => BigInt(id) >= firstWanted)
  const transactions = [...groupBy(wanted, ({ transaction }) => transaction.hash).values()]
  return {
    items: transactions.flatMap(steps => toChainOperations(address, steps, effects)),
    ...(next && { next }),
  }
}

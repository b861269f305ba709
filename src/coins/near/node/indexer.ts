import { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { plainNumber } from '#core/network/answer-fields.ts'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readNearConfig } from '../config.ts'

async function askIndexer<Schema extends z.ZodType>(
  context: CoinApiContext,
  schema: Schema,
  path: string,
  params: Record<string, string | number | undefined> = {},
): Promise<z.infer<Schema>> {
  const { infra } = await readNearConfig(context)
  const url = serviceUrl(infra.API_NEARBLOCKS_INDEXER, path)
  return schema.parse((await network({ url, params, exactNumbers: true })).data)
}

/** Long ones may come as 1e+24. So written they are exact, while the number itself is a little less. */
const amount = z.coerce
  .string()
  .transform(text => BigInt(new BigNumber(text).toFixed()))
  .nullish()

export const transaction = z.object({
  transaction_hash: z.string(),
  signer_account_id: z.string().nullish(),
  receiver_account_id: z.string().nullish(),
  /** In billionths of a second. */
  block_timestamp: plainNumber,
  block: z.object({ block_hash: z.string().nullish(), block_height: plainNumber }),
  actions: z.array(z.object({ method: z.string().nullish() })).nullish(),
  actions_agg: z.object({ deposit: amount }).nullish(),
  outcomes_agg: z.object({ transaction_fee: amount }).nullish(),
  outcomes: z.object({ status: z.boolean().nullish() }).nullish(),
})

export type TransactionRecord = z.infer<typeof transaction>

/** Each record is read by itself: the indexer writes odd ones now and then. */
const records = z.object({
  data: z.array(z.unknown()).nullable(),
  meta: z.object({ next_page: z.string().nullish() }).nullish(),
})

/** Newest first. */
export async function fetchNearAccountTransactions(
  context: CoinApiContext,
  address: string,
  { limit, cursor }: { limit?: number; cursor?: string | undefined },
): Promise<{ transactions: unknown[]; next?: string }> {
  const { data, meta } = await askIndexer(context, records, `/v3/accounts/${address}/txns`, {
    limit,
    next: cursor || undefined,
  })
  return { transactions: data ?? [], ...(meta?.next_page && { next: meta.next_page }) }
}

const deposits = z.array(z.object({ validator_id: z.string() }))

/** The pools in which the account has something, or has had. */
export async function fetchPools(context: CoinApiContext, address: string): Promise<string[]> {
  const path = `/v3/kitwallet/staking-deposits/${address}`
  return (await askIndexer(context, deposits, path)).map(({ validator_id }) => validator_id)
}

export const validator = z.object({
  account_id: z.string(),
  name: z.string().nullish(),
  logo: z.string().nullish(),
  current_epoch_stake: amount,
  fee_numerator: z.coerce.number().nullish(),
  fee_denominator: z.coerce.number().nullish(),
})

export const fetchValidators = (context: CoinApiContext, cursor?: string) =>
  askIndexer(context, records, '/v3/validators', { limit: 100, next: cursor })

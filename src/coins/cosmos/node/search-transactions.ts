import { z } from 'zod'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { askNode, getNodeInfo } from './ask-node.ts'

const events = z.array(
  z.object({
    type: z.string(),
    attributes: z.array(z.object({ key: z.string(), value: z.string().nullish() })),
  }),
)

const coins = z.array(z.object({ denom: z.string(), amount: z.string() }))

const record = z.object({
  txhash: z.string(),
  height: z.coerce.number(),
  code: z.number().nullish(),
  timestamp: z.coerce.date(),
  logs: z.array(z.object({ events })).nullish(),
  events: events.nullish(),
  tx: z.object({
    body: z.object({
      messages: z.array(z.looseObject({ '@type': z.string() })),
      memo: z.string().nullish(),
    }),
    auth_info: z.object({
      signer_infos: z
        .array(
          z.object({
            sequence: z.coerce.string(),
            /** Accounts of several people have no `key`, but a list. */
            public_key: z
              .object({ '@type': z.string(), key: z.string() })
              .optional()
              .catch(undefined),
          }),
        )
        .nullish(),
      fee: z.object({
        amount: coins,
        payer: z.string().nullish(),
        granter: z.string().nullish(),
      }),
    }),
  }),
})

export type TransactionRecord = z.infer<typeof record>

const answer = z.object({
  tx_responses: z.array(record).nullish(),
  total: z.coerce.number().nullish(),
  pagination: z.object({ total: z.coerce.number().nullish() }).nullish(),
})

/** As many as nodes give at once. */
const PAGE_SIZE = 100

/**
 * Transactions with an event such as `message.sender='…'`, newest first. Pages count from 1. Each
 * generation of nodes has questions of its own, and overlooks those of the others in part.
 */
export async function searchTransactions(
  context: CoinApiContext,
  event: string,
  minHeight: number,
  page = 1,
): Promise<{ records: TransactionRecord[]; hasMore: boolean }> {
  const { version } = await getNodeInfo(context)
  const recent = minHeight > 0 ? ` AND tx.height>=${minHeight}` : ''
  const params = {
    // The older ones take no other condition than an equal one.
    ...(version < 50 ? { events: event } : { query: event + recent }),
    ...(version < 46
      ? {
          'pagination.limit': String(PAGE_SIZE),
          'pagination.offset': String((page - 1) * PAGE_SIZE),
        }
      : { page: String(page), limit: String(PAGE_SIZE) }),
    order_by: 'ORDER_BY_DESC',
  }
  const { tx_responses, total, pagination } = await askNode(
    context,
    answer,
    '/cosmos/tx/v1beta1/txs',
    params,
  )
  const records = tx_responses ?? []
  // A page behind the last one is an error.
  const all = total || pagination?.total
  const isLast = all ? page * PAGE_SIZE >= all : records.length < PAGE_SIZE
  const wanted = records.filter(({ height }) => height >= minHeight)
  return { records: wanted, hasMore: !isLast && wanted.length === records.length }
}

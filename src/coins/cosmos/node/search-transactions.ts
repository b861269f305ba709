import { z } from 'zod'
import { toError } from '#core/errors/typed-error.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { listOf, plainNumber } from '#core/network/answer-fields.ts'
import { askNode, getNodeInfo, time } from './ask-node.ts'

const events = listOf(
  z.object({
    type: z.string(),
    attributes: listOf(z.object({ key: z.string(), value: z.string().nullish() })),
  }),
)

export const transactionRecord = z.object({
  txhash: z.string(),
  height: plainNumber,
  code: z.number().nullish(),
  timestamp: time,
  logs: listOf(z.object({ events })),
  events,
  tx: z.object({
    body: z.object({
      messages: z.array(z.looseObject({ '@type': z.string() })),
      memo: z.string().nullish(),
    }),
    auth_info: z.object({
      signer_infos: listOf(
        z.object({
          sequence: z.coerce.string(),
          /** Accounts of several people have no `key`, but a list. */
          public_key: z
            .object({ '@type': z.string(), key: z.string() })
            .optional()
            .catch(undefined),
        }),
      ),
      fee: z.object({
        amount: listOf(z.object({ denom: z.string(), amount: z.string() })),
        payer: z.string().nullish(),
        granter: z.string().nullish(),
      }),
    }),
  }),
})

export type TransactionRecord = z.infer<typeof transactionRecord>

const total = z.coerce.number().nullish()

const answer = z.object({
  tx_responses: z.array(z.unknown()).nullable(),
  total,
  pagination: z.object({ total }).nullish(),
})

type Served = { records: unknown[]; total?: number | undefined }

/** As many as nodes give at once. */
const PAGE_SIZE = 100
/** In so many parts a page is asked for when the node refuses it whole. */
const PARTS = 10

/**
 * Transactions with an event such as `message.sender='…'`, newest first. Pages count from 1. Each
 * generation of nodes has questions of its own, and overlooks those of the others in part: older
 * transactions than those of `minHeight` may come, too.
 */
export async function searchTransactions(
  context: CoinApiContext,
  event: string,
  minHeight: number,
  page = 1,
): Promise<{ records: unknown[]; isLast: boolean }> {
  const { version } = await getNodeInfo(context)
  const recent = minHeight > 0 ? ` AND tx.height>=${minHeight}` : ''
  const ask = async (page: number, size: number): Promise<Served> => {
    const { tx_responses, total, pagination } = await askNode(
      context,
      answer,
      '/cosmos/tx/v1beta1/txs',
      {
        // The older ones take no other condition than an equal one.
        ...(version < 50 ? { events: event } : { query: event + recent }),
        ...(version < 46
          ? { 'pagination.limit': String(size), 'pagination.offset': String((page - 1) * size) }
          : { page: String(page), limit: String(size) }),
        order_by: 'ORDER_BY_DESC',
      },
    )
    return { records: tx_responses ?? [], total: total || pagination?.total || undefined }
  }
  const isOlder = (record: unknown) =>
    Number((record as { height?: unknown } | null)?.height) < minHeight
  const { records, total } = await readPage(ask, isOlder, page)
  // A page behind the last one is an error.
  const isLast = total ? page * PAGE_SIZE >= total : records.length < PAGE_SIZE
  return { records, isLast: isLast || records.some(isOlder) }
}

/**
 * A node that has forgotten how to read one of its transactions refuses the page that it is on. Its
 * place is found, and has `null` then; what follows is not asked for when nobody wants such old ones.
 */
async function readPage(
  ask: (page: number, size: number) => Promise<Served>,
  isOlder: (record: unknown) => boolean,
  page: number,
  size = PAGE_SIZE,
): Promise<Served> {
  try {
    return await ask(page, size)
  } catch (error) {
    const { message } = toError(error)
    if (size < PAGE_SIZE && message.includes('page should be within')) return { records: [] }
    if (!message.includes('parse error')) throw error
    if (size === 1) return { records: [null] }
  }
  const whole: Served = { records: [] }
  for (let part = 1; part <= PARTS; part++) {
    const smaller = size / PARTS
    const { records, total } = await readPage(ask, isOlder, (page - 1) * PARTS + part, smaller)
    whole.records.push(...records)
    whole.total ??= total
    if (records.length < smaller || records.some(isOlder)) break
  }
  return whole
}

import { z } from 'zod'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { readRecords } from '#core/network/read-records.ts'
import { assetFields } from '../assets.ts'
import { askForList, askHorizon } from './ask-horizon.ts'

const text = z.string().nullish()

const transactionRecord = z.object({
  hash: z.string(),
  source_account: z.string(),
  source_account_sequence: text,
  /** Who has paid the fee. */
  fee_account: text,
  /** In stroops. */
  fee_charged: exactNumber,
  memo_type: text,
  /** Text and numbers as they are, hashes in base64. */
  memo: text,
})
export type TransactionRecord = z.infer<typeof transactionRecord>

/** One step of a transaction. Its id begins with the ledger, and then counts. */
export const operationRecord = z.object({
  ...assetFields,
  id: z.string().regex(/^\d+$/),
  type: z.string(),
  created_at: z.string(),
  transaction_successful: z.boolean(),
  transaction: transactionRecord,
  source_account: z.string(),
  from: text,
  to: text,
  to_muxed: text,
  amount: text,
  /** Of a new account. */
  funder: text,
  account: text,
  starting_balance: text,
  /** Who gets all that an account had, when it ends. */
  into: text,
  /** Of a trust line: nothing when it ends. */
  limit: text,
  /** What a payment through the exchange has begun with. */
  source_amount: text,
  source_asset_type: text,
  source_asset_code: text,
  source_asset_issuer: text,
})
export type OperationRecord = z.infer<typeof operationRecord>

const reserves = z.array(z.object({ asset: z.string(), amount: z.string() })).nullish()

/** What a step did to one account. */
export const effectRecord = z.object({
  ...assetFields,
  type: z.string(),
  amount: text,
  starting_balance: text,
  sold_amount: text,
  sold_asset_type: text,
  sold_asset_code: text,
  sold_asset_issuer: text,
  bought_amount: text,
  bought_asset_type: text,
  bought_asset_code: text,
  bought_asset_issuer: text,
  reserves_deposited: reserves,
  reserves_received: reserves,
})
export type EffectRecord = z.infer<typeof effectRecord>

const LONGEST_PAGE = 200

const detailed = { include_failed: true, join: 'transactions' }

/** Newest first. */
export const fetchOperations = (
  context: CoinApiContext,
  address: string,
  { limit, cursor }: { limit: number; cursor?: string | undefined },
): Promise<unknown[]> =>
  askForList(context, `/accounts/${address}/operations`, {
    ...detailed,
    limit: Math.min(limit, LONGEST_PAGE),
    cursor,
    order: 'desc',
  })

/** Of everybody, oldest first. */
export async function fetchLedgerOperations(
  context: CoinApiContext,
  height: number,
): Promise<OperationRecord[]> {
  return readAllPages(async cursor => {
    const params = { ...detailed, limit: LONGEST_PAGE, cursor, order: 'asc' }
    const records = await askForList(context, `/ledgers/${height}/operations`, params)
    const items = records.map(record => operationRecord.parse(record))
    const last = items.at(-1)
    return { items, ...(last && { next: last.id }) }
  })
}

/** A step that the account has no part in, such as one that took its offer. */
export const fetchOperation = (context: CoinApiContext, id: string): Promise<unknown> =>
  askHorizon(context, `/operations/${id}`, { join: 'transactions' })

/** "<id of the step>-<number>" */
const place = z.object({ paging_token: z.string().regex(/^\d+-\d+$/) })

/** By the id of the step: from the first one on, and before the last one. */
export async function fetchEffects(
  context: CoinApiContext,
  address: string,
  first: bigint,
  end: string | undefined,
): Promise<Map<string, unknown[]>> {
  const effects = new Map<string, unknown[]>()
  let cursor = end && `${end}-0`
  for (;;) {
    const page = await askForList(context, `/accounts/${address}/effects`, {
      limit: LONGEST_PAGE,
      cursor,
      order: 'desc',
    })
    const placed = await readRecords('stellar', page, effect => [
      { effect, token: place.parse(effect).paging_token },
    ])
    for (const { effect, token } of placed) {
      const [id = ''] = token.split('-')
      if (BigInt(id) < first) return effects
      effects.set(id, [...(effects.get(id) ?? []), effect])
    }
    const next = placed.at(-1)?.token
    if (!next) return effects
    if (next === cursor) throw new Error('Horizon serves the same page again')
    cursor = next
  }
}

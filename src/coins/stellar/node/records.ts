import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import type { AssetRecord } from '../assets.ts'
import { askForList, askHorizon } from './ask-horizon.ts'

export type TransactionRecord = {
  hash: string
  source_account: string
  source_account_sequence: string
  /** Who has paid the fee. */
  fee_account?: string
  /** In stroops. */
  fee_charged: string
  memo_type: string
  /** Text and numbers as they are, hashes in base64. */
  memo?: string
}

/** One step of a transaction. Its id begins with the ledger, and then counts. */
export type OperationRecord = AssetRecord & {
  id: string
  type: string
  created_at: string
  transaction_successful: boolean
  transaction: TransactionRecord
  source_account: string
  from?: string
  to?: string
  to_muxed?: string
  /** Of a new account. */
  funder?: string
  account?: string
  /** Who gets all that an account had, when it ends. */
  into?: string
  /** Of a trust line: nothing when it ends. */
  limit?: string
}

type Reserve = { asset: string; amount: string }

/** What a step did to one account. */
export type EffectRecord = AssetRecord & {
  /** "<id of the step>-<number>" */
  paging_token: string
  type: string
  amount?: string
  starting_balance?: string
  sold_amount?: string
  sold_asset_type?: string
  sold_asset_code?: string
  sold_asset_issuer?: string
  bought_amount?: string
  bought_asset_type?: string
  bought_asset_code?: string
  bought_asset_issuer?: string
  reserves_deposited?: Reserve[]
  reserves_received?: Reserve[]
}

const LONGEST_PAGE = 200

/** Newest first. */
export const fetchOperations = (
  context: CoinApiContext,
  address: string,
  { limit, cursor }: { limit: number; cursor?: string | undefined },
): Promise<OperationRecord[]> =>
  askForList(context, `/accounts/${address}/operations`, {
    limit: Math.min(limit, LONGEST_PAGE),
    cursor,
    order: 'desc',
    include_failed: true,
    join: 'transactions',
  })

/** Steps that the account has no part in, such as those that took its offers. */
export const fetchOperationsById = (
  context: CoinApiContext,
  ids: readonly string[],
): Promise<OperationRecord[]> =>
  mapWithConcurrencyLimit(5, ids, id =>
    askHorizon<OperationRecord>(context, `/operations/${id}`, { join: 'transactions' }),
  )

/** By the id of the step: from the first one on, and before the last one. */
export async function fetchEffects(
  context: CoinApiContext,
  address: string,
  first: bigint,
  end: string | undefined,
): Promise<Map<string, EffectRecord[]>> {
  const effects = new Map<string, EffectRecord[]>()
  let cursor = end && `${end}-0`
  for (;;) {
    const page: EffectRecord[] = await askForList(context, `/accounts/${address}/effects`, {
      limit: LONGEST_PAGE,
      cursor,
      order: 'desc',
    })
    for (const effect of page) {
      const [id = ''] = effect.paging_token.split('-')
      if (BigInt(id) < first) return effects
      effects.set(id, [...(effects.get(id) ?? []), effect])
    }
    const next = page.at(-1)?.paging_token
    if (!next) return effects
    if (next === cursor) throw new Error('Horizon serves the same page again')
    cursor = next
  }
}

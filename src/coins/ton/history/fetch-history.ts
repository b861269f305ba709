import { z } from 'zod'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { askNode } from '../node/ask-node.ts'

// Of the indexer's answers, what the wallet reads. Hashes are in Base64, times in seconds.

const units = z.string().regex(/^\d+$/)

const message = z.object({
  hash: z.string(),
  /** Absent when it came from outside of the chain. */
  source: z.string().nullish(),
  /** Absent when it is a note for the outside. */
  destination: z.string().nullish(),
  value: units.nullish(),
  fwd_fee: units.nullish(),
  opcode: z.union([z.string(), z.number()]).nullish(),
  message_content: z.object({ body: z.string().nullish() }).nullish().catch(null),
})
export type ChainMessage = z.infer<typeof message>

export const chainTransaction = z.object({
  hash: z.string(),
  now: z.number(),
  /** The same for all that one message from outside has caused. */
  trace_id: z.string().nullish(),
  total_fees: units,
  description: z
    .object({
      aborted: z.boolean().nullish(),
      /** Skipped are payments that the balance did not cover. */
      action: z.object({ skipped_actions: z.number().nullish() }).nullish(),
    })
    .nullish(),
  in_msg: message.nullish(),
  out_msgs: z.array(message),
})
export type ChainTransaction = z.infer<typeof chainTransaction>

export const jettonTransfer = z.object({
  transaction_hash: z.string(),
  transaction_now: z.number(),
  transaction_aborted: z.boolean().nullish(),
  trace_id: z.string().nullish(),
  /** Owners, not their jetton wallets. */
  source: z.string(),
  destination: z.string(),
  jetton_master: z.string(),
  amount: units,
  forward_payload: z.string().nullish().catch(null),
})
export type JettonTransfer = z.infer<typeof jettonTransfer>

/** How people know the addresses, by their raw form. */
const addressBook = z.record(
  z.string(),
  z.object({ user_friendly: z.string() }).nullish().catch(null),
)
export type AddressBook = z.infer<typeof addressBook>

export async function fetchAllTonTransactions(
  context: CoinApiContext,
  account: string,
  startTime: number,
): Promise<{ transactions: unknown[]; names: AddressBook }> {
  const names: AddressBook = {}
  const transactions = await readBackwards(
    async end => {
      type Answer = { transactions: unknown[]; address_book?: unknown }
      const params = { account, ...windowOf(startTime, end) }
      const page = await askNode<Answer>(context, '/transactions', params)
      Object.assign(names, addressBook.safeParse(page.address_book).data)
      return page.transactions
    },
    z.object({ hash: z.string(), lt: z.string() }),
  )
  return { transactions, names }
}

export function fetchAllJettonTransfers(
  context: CoinApiContext,
  address: string,
  startTime: number,
): Promise<unknown[]> {
  return readBackwards(
    async end => {
      type Answer = { jetton_transfers: unknown[] }
      const params = { owner_address: address, ...windowOf(startTime, end) }
      return (await askNode<Answer>(context, '/jetton/transfers', params)).jetton_transfers
    },
    z
      .object({ transaction_hash: z.string(), transaction_lt: z.string() })
      .transform(({ transaction_hash: hash, transaction_lt: lt }) => ({ hash, lt })),
  )
}

const windowOf = (startTime: number, end: string | undefined) => ({
  limit: 100,
  sort: 'desc',
  start_utime: startTime > 0 ? startTime : undefined,
  end_lt: end,
})

type Place = { hash: string; lt: string }

/**
 * Each page begins with the end of the one before, which proves that nothing lies between them. An entry
 * that does not tell its place may be that end.
 */
async function readBackwards(
  readPage: (endLt: string | undefined) => Promise<unknown[]>,
  place: z.ZodType<Place>,
): Promise<unknown[]> {
  const known = new Set<string | undefined>()
  let last: Place | undefined
  return readAllPages(async end => {
    const page = (await readPage(end)).map(entry => ({ entry, at: place.safeParse(entry).data }))
    const isJoined = !last || page.some(({ at }) => !at || at.hash === last?.hash)
    if (page.length > 0 && !isJoined) throw new Error('[ton] transaction hash does not match')
    const found = page.filter(({ at }) => !known.has(at?.hash))
    for (const { at } of found) if (at) known.add(at.hash)
    const items = found.map(({ entry }) => entry)
    const oldest = found.findLast(({ at }) => at)?.at
    if (!oldest) return { items }
    last = oldest
    return { items, next: oldest.lt }
  })
}

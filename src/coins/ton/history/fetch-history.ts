import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { askNode } from '../node/ask-node.ts'

// Of the indexer's answers, what the wallet reads. Hashes are in Base64, times in seconds.

export type ChainMessage = {
  hash: string
  /** Absent when it came from outside of the chain. */
  source?: string | null
  /** Absent when it is a note for the outside. */
  destination?: string | null
  value?: string | null
  fwd_fee?: string | null
  opcode?: string | number | null
  message_content?: { body?: string | null } | null
}
export type ChainTransaction = {
  hash: string
  lt: string
  now: number
  /** The same for all that one message from outside has caused. */
  trace_id?: string | null
  total_fees: string
  description?: {
    aborted?: boolean
    /** Skipped are payments that the balance did not cover. */
    action?: { skipped_actions?: number | null } | null
  }
  in_msg?: ChainMessage | null
  out_msgs: ChainMessage[]
}
export type JettonTransfer = {
  transaction_hash: string
  transaction_lt: string
  transaction_now: number
  transaction_aborted?: boolean
  trace_id?: string | null
  /** Owners, not their jetton wallets. */
  source: string
  destination: string
  jetton_master: string
  amount: string
  forward_payload?: string | null
}
export type AddressBook = Record<string, { user_friendly: string }>

export async function fetchAllTonTransactions(
  context: CoinApiContext,
  account: string,
  startTime: number,
): Promise<{ transactions: ChainTransaction[]; addressBook: AddressBook }> {
  const addressBook: AddressBook = {}
  const transactions = await readBackwards(
    async end => {
      type Answer = { transactions: ChainTransaction[]; address_book?: AddressBook }
      const params = { account, ...windowOf(startTime, end) }
      const page = await askNode<Answer>(context, '/transactions', params)
      Object.assign(addressBook, page.address_book)
      return page.transactions
    },
    ({ hash, lt }) => ({ hash, lt }),
  )
  return { transactions, addressBook }
}

export function fetchAllJettonTransfers(
  context: CoinApiContext,
  address: string,
  startTime: number,
): Promise<JettonTransfer[]> {
  return readBackwards(
    async end => {
      type Answer = { jetton_transfers: JettonTransfer[] }
      const params = { owner_address: address, ...windowOf(startTime, end) }
      return (await askNode<Answer>(context, '/jetton/transfers', params)).jetton_transfers
    },
    ({ transaction_hash: hash, transaction_lt: lt }) => ({ hash, lt }),
  )
}

const windowOf = (startTime: number, end: string | undefined) => ({
  limit: 100,
  sort: 'desc',
  start_utime: startTime > 0 ? startTime : undefined,
  end_lt: end,
})

type Place = { hash: string; lt: string }

/** Each page begins with the end of the one before, which proves that nothing lies between them. */
async function readBackwards<Entry>(
  readPage: (endLt: string | undefined) => Promise<Entry[]>,
  placeOf: (entry: Entry) => Place,
): Promise<Entry[]> {
  const known = new Set<string>()
  let last: Place | undefined
  return readAllPages(async end => {
    const page = await readPage(end)
    const isJoined = !last || page.some(entry => placeOf(entry).hash === last?.hash)
    if (page.length > 0 && !isJoined) throw new Error('[ton] transaction hash does not match')
    const items = page.filter(entry => !known.has(placeOf(entry).hash))
    for (const item of items) known.add(placeOf(item).hash)
    const oldest = items.at(-1)
    if (!oldest) return { items }
    last = placeOf(oldest)
    return { items, next: last.lt }
  })
}

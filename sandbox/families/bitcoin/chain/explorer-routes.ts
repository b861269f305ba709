import { failure, type Query } from '../../../service.ts'
import type { Chain } from './chain.ts'
import { describeBlock, describeTransaction, describeUtxos } from './explorer-answers.ts'
import type { LedgerEntry } from './ledger.ts'
import { RELAY_FEE, RefusedTransaction } from './transaction-checks.ts'

type Asked = {
  /** What the path names: an address, a height or the id of a transaction. */
  name: string
  query: Query
  /** Entries of one page. */
  limit: number
  body?: { hex?: unknown }
}

/** Answers with JSON or a response, or with nothing when the chain does not know what is asked for. */
type Route = { method: 'GET' | 'POST'; path: RegExp; answer(chain: Chain, asked: Asked): unknown }

const get = (path: RegExp, answer: Route['answer']): Route => ({ method: 'GET', path, answer })

export const explorerRoutes: Route[] = [
  get(/^\/blocks\/latest$/, chain => describeBlock(chain.getLatestBlock())),
  get(/^\/blocks\/(\d+)$/, (chain, { name }) => {
    const block = chain.getBlock(Number(name))
    return block ? describeBlock(block) : null
  }),
  get(/^\/blocks\/(\d+)\/transactions$/, (chain, { name, query, limit }) => {
    const entries = chain.getBlock(Number(name))?.entries ?? []
    const transactions = entries.map(entry => describeTransaction(entry, chain))
    return takePage(placeInOrder(transactions), { query, limit }, true)
  }),
  get(/^\/address\/([^/]+)\/transactions$/, listTransactions),
  get(/^\/address\/([^/]+)\/utxos$/, listUtxos),
  get(/^\/transactions\/(\w+)$/, (chain, { name }) => {
    const entry = chain.findEntry(name)
    return entry && describeTransaction(entry, chain)
  }),
  get(/^\/transactions\/(\w+)\/hex$/, (chain, { name }) => {
    const entry = chain.findEntry(name)
    return entry && { hex: entry.transaction.toHex() }
  }),
  // Beside the estimates, a member that is none.
  get(/^\/fees$/, () => ({ 2: 12_000, 4: 6_000, 6: 3_000, last_updated: Date.now() })),
  get(/^\/network$/, () => ({ relay_fee: RELAY_FEE / 1e5, incremental_fee: RELAY_FEE / 1e5 })),
  {
    method: 'POST',
    path: /^\/transactions$/,
    answer: broadcast,
  },
]

function broadcast(chain: Chain, { body }: Asked) {
  try {
    return { id: chain.broadcast(String(body?.hex)) }
  } catch (error) {
    if (error instanceof RefusedTransaction) return failure(400, error.message)
    throw error
  }
}

function listTransactions(chain: Chain, { name, query, limit }: Asked) {
  const { from_height: from = 0, pending, order } = query
  const entries = chain.listEntries(chain.rules.codec.toOutputScript(name))
  const isWanted = ({ block }: LedgerEntry) =>
    pending === 'true' ? !block : block && block.height >= Number(from)
  const page = takePage(entries.filter(isWanted).map(placeOf), { query, limit }, order === 'asc')
  return { ...page, data: page.data.map(entry => describeTransaction(entry, chain)) }
}

function listUtxos(chain: Chain, { name, query, limit }: Asked) {
  const script = chain.rules.codec.toOutputScript(name)
  const entries = chain.listEntries(script).filter(({ block }) => block)
  const utxos = entries.flatMap(entry => describeUtxos(entry, script, chain))
  return takePage(placeInOrder(utxos), { query, limit }, true)
}

type Placed<Item> = { item: Item; place: number }

function placeInOrder<Item>(items: Item[]): Placed<Item>[] {
  return items.map((item, place) => ({ item, place }))
}

/** The token is the place of the last item that was given. */
function takePage<Item>(
  items: Placed<Item>[],
  { query, limit }: Pick<Asked, 'query' | 'limit'>,
  isAscending: boolean,
): { data: Item[]; token: string | null } {
  const direction = isAscending ? 1 : -1
  const last =
    query.token === undefined ? Number.NEGATIVE_INFINITY : Number(query.token) * direction
  const rest = items
    .filter(({ place }) => place * direction > last)
    .sort((one, other) => (one.place - other.place) * direction)
  const page = rest.slice(0, limit)
  return {
    data: page.map(({ item }) => item),
    token: rest.length > limit ? String(page.at(-1)?.place) : null,
  }
}

const MOST_IN_A_BLOCK = 1e6

/** By block, and by the position in the block. Those that wait come by their arrival. */
function placeOf(entry: LedgerEntry, position: number): Placed<LedgerEntry> {
  const { block } = entry
  const place = block ? block.height * MOST_IN_A_BLOCK + block.entries.indexOf(entry) : position
  return { item: entry, place }
}

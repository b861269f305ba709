import type { Query } from '../../../service.ts'
import type { ChainBlock, ChainEntry, WaitingTransaction } from '../chain/chain.ts'
import type { Hex } from '../chain/hex.ts'
import { listInnerPayments } from '../chain/inner-calls.ts'
import type { OpenedChain } from '../chain/open-chain.ts'
import { priceOf, RefusedRequest } from '../chain/refusals.ts'
import { listHistory, listTokenTransfers } from '../chain/token-transfers.ts'

type Asked = { name: string; query: Query; body: unknown }
/** Answers with nothing when the chain does not know what is asked for. */
type Route = { path: RegExp; answer(chain: OpenedChain, asked: Asked): unknown }

const MOST_RECORDS = 500
const TIPS = { low: 1e9, medium: 15e8, high: 2e9 }

export const explorerRoutes: Route[] = [
  { path: /^address\/(\w+)\/txs$/, answer: listTransactions },
  {
    path: /^address\/(\w+)\/balance$/,
    answer: async (chain, { name }) => ({
      balance: String((await chain.getAccount(name as Hex)).balance),
    }),
  },
  {
    path: /^address\/(\w+)\/nonce$/,
    answer: async (chain, { name }) => ({
      nonce: Number((await chain.getAccount(name as Hex)).nonce),
    }),
  },
  {
    path: /^gastracker\/barometer$/,
    answer(chain, { query }) {
      const base = Number(chain.getBaseFee())
      const start = query.display === 'eip1559' ? 0 : base
      const prices = Object.entries(TIPS).map(([speed, tip]) => [speed, start + tip])
      return { ...Object.fromEntries(prices), next_base: base }
    },
  },
  {
    path: /^tx\/(0x\w+)$/,
    answer(chain, { name }) {
      const found = chain.findEntry(name) ?? chain.findWaiting(name)
      return found && describe(found)
    },
  },
  { path: /^block\/current$/, answer: chain => describeBlock(chain.getBlock()) },
  {
    path: /^block\/(\d+)$/,
    answer(chain, { name }) {
      const block = chain.listBlocks()[Number(name)]
      return block && [describeBlock(block)]
    },
  },
  {
    path: /^tx\/send$/,
    answer: async (chain, { body }) => ({ result: await chain.send((body as { tx: Hex }).tx) }),
  },
  { path: /^contract\/read$/, answer: readContracts },
]

type Read = { contract: Hex; data: Hex; blockNumber?: number | string }

/** One that fails leaves the others. */
function readContracts(chain: OpenedChain, { body }: Asked): Promise<object[]> {
  return Promise.all(
    (body as Read[]).map(async ({ contract: to, data, blockNumber }) => {
      const height = Number(blockNumber ?? chain.getHeight())
      try {
        const { failed, output, error } = await chain.call({ to, data }, height)
        return failed ? { error: error ?? 'failed' } : { response: output }
      } catch (error) {
        if (error instanceof RefusedRequest) return { error: error.message }
        throw error
      }
    }),
  )
}

/** The token is the place of the last record that was given. */
function listTransactions(chain: OpenedChain, { name, query }: Asked) {
  const { from_height: first = 0, to_height: last = Number.POSITIVE_INFINITY, token = 0 } = query
  const entries = listHistory(chain, name).filter(
    ({ block }) => block.height >= Number(first) && block.height <= Number(last),
  )
  if (query.order === 'descending') entries.reverse()
  const start = Number(token)
  const end = start + Math.min(Number(query.batch_size ?? MOST_RECORDS), MOST_RECORDS)
  return {
    data: entries.slice(start, end).map(describe),
    token: end < entries.length ? String(end) : '',
  }
}

function describe(found: ChainEntry | WaitingTransaction) {
  const { hash, transaction, sender } = found
  const common = {
    hash,
    nonce_value: Number(transaction.nonce),
    value: String(transaction.value),
    gas: String(transaction.gasLimit),
    gas_price: String(priceOf(transaction).cap),
    from: sender,
    to: transaction.to?.toString() ?? null,
    input: transaction.toJSON().data,
  }
  if (!('block' in found)) return { ...common, block: null, status: null, gas_used: null }
  const { block, outcome, price } = found
  return {
    ...common,
    gas_price: String(price),
    gas_used: String(outcome.gasUsed),
    status: outcome.failed ? 0 : 1,
    block: { hash: block.hash, height: block.height, time: toText(block.time) },
    transfer_events: listTokenTransfers(found).map(({ amount, ...transfer }) => ({
      ...transfer,
      count: String(amount),
    })),
    erc721_transfer_events: [],
    erc1155_transfer_events: [],
    actions: listInnerPayments(outcome.calls).map(({ from, to, value, gas, gasUsed }) => ({
      from,
      to,
      value: String(value),
      gas: String(gas),
      gas_used: String(gasUsed),
      error: null,
    })),
  }
}

function describeBlock({ hash, height, time, parentHash, entries }: ChainBlock) {
  const txs = entries.map(entry => entry.hash)
  return { hash, height, time: toText(time), prevHash: parentHash, txs }
}

const toText = (time: number) => new Date(time).toISOString()

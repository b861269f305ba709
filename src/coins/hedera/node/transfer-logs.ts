import { createAsyncCache } from '#core/async/async-cache.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { readMirrorList } from './mirror-node.ts'

/** What a contract tells when its tokens move: from whom, to whom, how many. */
export type TransferLog = {
  address: string
  data: string
  topics: string[]
  /** Of the transaction that called the contract. */
  timestamp: string
  index: number
}

const TRANSFER = '0xddf252ad1be2c89b69c2b068fc378daa952ba7f163c4a11628f55a4df523b3ef'
/** In seconds: the mirror node looks through so much at once. */
const WINDOW = 7 * 24 * 3600

/** From a time in seconds on. What an account sends and what it gets are asked for one by one. */
export const fetchTransferLogs = createAsyncCache(
  async (evmAddress: string, start: number): Promise<TransferLog[]> => {
    const now = Math.ceil(Date.now() / 1000)
    const owner = `0x${evmAddress.slice(2).padStart(64, '0')}`
    const count = Math.max(1, Math.ceil((now - start) / WINDOW))
    const questions = Array.from({ length: count }, (_, index) => start + index * WINDOW).flatMap(
      from => ['topic1', 'topic2'].map(side => ({ from, side })),
    )
    const found = await mapWithConcurrencyLimit(4, questions, ({ from, side }) =>
      readMirrorList<TransferLog>('logs', 'contracts/results/logs', {
        topic0: TRANSFER,
        [side]: owner,
        timestamp: [`gte:${from}`, `lt:${from + WINDOW}`],
        limit: 100,
      }),
    )
    const logs = new Map(found.flat().map(log => [`${log.timestamp} ${log.index}`, log]))
    // Unique things have their number as a fourth topic.
    return [...logs.values()].filter(({ topics, data }) => topics.length === 3 && data.length > 2)
  },
  (evmAddress, start) => `${evmAddress} ${start}`,
  // One sync needs them twice; the next one wants to see what has just been paid.
  { ttl: 1000 },
)

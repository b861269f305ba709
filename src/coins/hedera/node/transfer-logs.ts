import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { TRANSFER_TOPIC, writeContractWord } from '#core/encoding/contract-call.ts'
import { readRecords } from '#core/network/read-records.ts'
import { readMirrorList } from './mirror-node.ts'

/** What a contract tells when its tokens move: from whom, to whom, how many. */
const transferLog = z.object({
  address: z.string(),
  data: z.string(),
  topics: z.array(z.string()),
  /** Of the transaction that called the contract. */
  timestamp: z.string(),
  index: z.number(),
})
export type TransferLog = z.infer<typeof transferLog>

/** In seconds: the mirror node looks through so much at once. */
const WINDOW = 7 * 24 * 3600
/** In seconds: so late may the mirror node hear of something. */
const OVERLAP = 3600

/** What this session has read already, by the account's address. */
const known = new Map<string, { start: number; end: number; logs: TransferLog[] }>()

/** From a time in seconds on. */
export const fetchTransferLogs = createAsyncCache(
  async (owner: string, start: number): Promise<TransferLog[]> => {
    const before = known.get(owner)
    const kept = before && before.start <= start ? before : { start, end: start, logs: [] }
    const end = Math.ceil(Date.now() / 1000)
    const found = await readLogs(owner, Math.max(start, kept.end - OVERLAP), end)
    const logs = new Map(
      [...kept.logs, ...found].map(log => [`${log.timestamp} ${log.index}`, log]),
    )
    known.set(owner, { start: kept.start, end, logs: [...logs.values()] })
    return [...logs.values()].filter(({ timestamp }) => Number(timestamp) >= start)
  },
  (owner, start) => `${owner} ${start}`,
  // One sync needs them twice; the next one wants to see what has just been paid.
  { ttl: 1000 },
)

/** What an account sends and what it gets are asked for one by one. */
async function readLogs(owner: string, start: number, end: number): Promise<TransferLog[]> {
  const topic = `0x${writeContractWord(owner)}`
  const count = Math.max(1, Math.ceil((end - start) / WINDOW))
  const questions = Array.from({ length: count }, (_, index) => start + index * WINDOW).flatMap(
    from => ['topic1', 'topic2'].map(side => ({ from, side })),
  )
  const found = await mapWithConcurrencyLimit(4, questions, ({ from, side }) =>
    readMirrorList('logs', 'contracts/results/logs', {
      topic0: TRANSFER_TOPIC,
      [side]: topic,
      timestamp: [`gte:${from}`, `lt:${from + WINDOW}`],
      limit: 100,
    }),
  )
  return readRecords('hedera', found.flat(), record => {
    const log = transferLog.parse(record)
    // Unique things have their number as a fourth topic.
    return log.topics.length === 3 && log.data.length > 2 ? [log] : []
  })
}

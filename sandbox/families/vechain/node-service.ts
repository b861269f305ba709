import { hexToBytes } from '@noble/hashes/utils.js'
import { failure, jsonService, type SandboxService } from '../../service.ts'
import { type Clause, FIRST_BLOCK, GAS_PRICE, type Move, type VechainChain, VTHO } from './chain.ts'

const TRANSFER_TOPIC = '0xddf252ad1be2c89b69c2b068fc378daa952ba7f163c4a11628f55a4df523b3ef'
const PARAMETERS = '0x0000000000000000000000000000506172616d73'
const DECIMALS = '0x313ce567'
/** Small, so that the wallet has to turn pages. */
const PAGE_SIZE = 2

type LogQuery = {
  range: { unit: 'block'; from: number }
  options: { offset: number; limit: number }
  order: 'asc'
  criteriaSet: Record<string, string>[]
}
type Moved = ReturnType<VechainChain['listMoves']>[number]

const toHex = (amount: bigint) => `0x${amount.toString(16)}`
const toWord = (hex: string) => `0x${hex.replace(/^0x/, '').toLowerCase().padStart(64, '0')}`

/** The part of a node's interface that the wallet uses. */
export function createVechainNode(chain: VechainChain): SandboxService {
  const search = (
    query: LogQuery,
    isMeant: (move: Moved) => boolean,
    write: (m: Moved) => object,
  ) => {
    const { range, options, order, criteriaSet } = query
    if (options.limit > 1000) return failure(403, 'options.limit exceeds the maximum allowed value')
    if (range.unit !== 'block' || order !== 'asc') return failure(400, 'not built')
    const found = chain
      .listMoves(range.from)
      .filter(isMeant)
      .map(move => ({ ...write(move), meta: describeMeta(move) }) as Record<string, unknown>)
      .filter(log => criteriaSet.some(criteria => isMatch(log, criteria)))
    return found.slice(options.offset, options.offset + Math.min(options.limit, PAGE_SIZE))
  }

  const answerClause = (caller: string, clause: Clause) => {
    const read = (value: bigint) => ({ data: toWord(toHex(value)), gasUsed: 800, reverted: false })
    if (clause.to === PARAMETERS) return read(GAS_PRICE)
    if (clause.data === DECIMALS) return read(18n)
    const [, holder] = /^0x70a082310{24}(.{40})$/.exec(clause.data) ?? []
    if (holder) return read(chain.getBalance(`0x${holder}`, clause.to ?? ''))
    return { data: '0x', ...chain.tryClause(caller, clause) }
  }

  return jsonService('vechain', {
    '/blocks/best'() {
      chain.keepTime()
      const { height, id, time } = chain.getTip()
      const timestamp = Math.floor(Number(time) / 1000)
      return { number: height, id, timestamp, baseFeePerGas: toHex(chain.getLeastPrice()) }
    },
    '/blocks/0': () => ({ number: 0, id: FIRST_BLOCK, timestamp: 1_530_316_800 }),
    '/blocks/:height'({ height, expanded }) {
      const block = chain.getBlock(Number(height))
      if (!block) return null
      return {
        number: block.height,
        id: block.id,
        parentID: chain.getBlock(block.height - 1)?.id ?? FIRST_BLOCK,
        timestamp: Math.floor(Number(block.time) / 1000),
        transactions: block.entries.map(entry =>
          expanded === 'true' ? describeEntry(entry) : entry.id,
        ),
      }
    },
    'POST /accounts/:all': (_query, body) => {
      const { clauses, caller = '' } = body as { clauses: Clause[]; caller?: string }
      return clauses.map(clause => answerClause(caller, clause))
    },
    'GET /accounts/:address': ({ address = '' }) => ({
      balance: toHex(chain.getBalance(address)),
      energy: toHex(chain.getBalance(address, VTHO)),
      hasCode: false,
    }),
    '/logs/transfer': (_query, body) =>
      search(body as LogQuery, ({ token }) => !token, describeCoins),
    '/logs/event': (_query, body) =>
      search(body as LogQuery, ({ token }) => !!token, describeToken),
    '/transactions/:id/receipt'({ id = '' }) {
      const found = chain.findConfirmed(id)
      if (!found) return null
      const { origin: gasPayer, paid, hasFailed: reverted } = found.entry
      return { gasPayer, paid: toHex(paid), reverted, meta: describePlace(found) }
    },
    'GET /transactions/:id'({ id = '', pending }) {
      const found = pending === 'true' ? chain.find(id) : chain.findConfirmed(id)?.entry
      return found ? { id, clauses: found.clauses } : null
    },
    'POST /transactions'(_query, body) {
      chain.keepTime()
      const answer = chain.submit(hexToBytes((body as { raw: string }).raw.slice(2)))
      if (!('refusal' in answer)) return answer
      return failure(answer.refusal.startsWith('bad') ? 400 : 403, answer.refusal)
    },
  })
}

const describeCoins = ({ from, to, amount }: Move) => ({
  sender: from,
  recipient: to,
  amount: toHex(amount),
})
const describeToken = ({ token, from, to, amount }: Move) => ({
  address: token,
  topics: [TRANSFER_TOPIC, toWord(from), toWord(to)],
  data: toWord(toHex(amount)),
})

const describeEntry = ({ id, origin, paid, hasFailed, clauses, moves }: Moved['entry']) => ({
  id,
  gasPayer: origin,
  paid: toHex(paid),
  reverted: hasFailed,
  outputs: clauses.map((_, index) => {
    const own = moves.filter(move => move.index === index)
    return {
      transfers: own.filter(({ token }) => !token).map(describeCoins),
      events: own.filter(({ token }) => token).map(describeToken),
    }
  }),
})

const describeMeta = (move: Moved) => ({ ...describePlace(move), clauseIndex: move.index })

const describePlace = ({ entry, block }: Pick<Moved, 'entry' | 'block'>) => ({
  txID: entry.id,
  txOrigin: entry.origin,
  blockID: block.id,
  blockNumber: block.height,
  blockTimestamp: Math.floor(Number(block.time) / 1000),
})

/** "topic1" is the second of the topics. */
function isMatch(log: Record<string, unknown>, criteria: Record<string, string>): boolean {
  return Object.entries(criteria).every(([name, wanted]) => {
    const [, topic] = /^topic(\d)$/.exec(name) ?? []
    const value = topic ? (log.topics as string[])[Number(topic)] : log[name]
    return String(value).toLowerCase() === wanted.toLowerCase()
  })
}

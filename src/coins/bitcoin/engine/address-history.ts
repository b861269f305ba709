import { InfrastructureError } from '../errors.ts'
import type { Explorer } from '../node/explorer.ts'
import type { ExplorerBlock, ExplorerTransaction } from '../node/explorer-protocol.ts'
import { settleAll } from './settle-all.ts'

export type ConfirmedTransaction = ExplorerTransaction & { block: ExplorerBlock }

/** What the explorer told of one address. */
export type AddressHistory = {
  address: string
  /** Oldest first. All their blocks were on one chain, so the last one vouches for the others. */
  confirmed: ConfirmedTransaction[]
  pending: ExplorerTransaction[]
}

/**
 * Asks for what is new since the last known block, and gives the same object when nothing is.
 * `onProgress` gets what is known so far, from which a later call can go on.
 */
export async function updateHistory(
  known: AddressHistory,
  explorer: Explorer,
  onProgress: (history: AddressHistory) => void,
): Promise<AddressHistory> {
  const { address } = known
  const keep = (confirmed: ConfirmedTransaction[]) => onProgress({ ...known, confirmed })
  const [waiting, confirmed] = await settleAll([
    listPending(address, explorer),
    readConfirmed(address, known.confirmed, explorer, keep),
  ])
  // One that got into a block meanwhile may be in both lists.
  const ids = new Set(confirmed.map(({ id }) => id))
  const pending = waiting.filter(({ id }) => !ids.has(id))
  const isSame = confirmed === known.confirmed && isSameList(pending, known.pending)
  return isSame ? known : { address, confirmed, pending }
}

/** Whether the same transactions wait for a block as before. */
export async function isStillPending(
  { address, pending }: AddressHistory,
  explorer: Explorer,
): Promise<boolean> {
  return isSameList(await listPending(address, explorer), pending)
}

function isSameList(some: ExplorerTransaction[], others: ExplorerTransaction[]): boolean {
  return some.length === others.length && some.every(({ id }, index) => id === others[index]?.id)
}

export async function listPending(
  address: string,
  explorer: Explorer,
): Promise<ExplorerTransaction[]> {
  const pending: ExplorerTransaction[] = []
  for await (const page of explorer.getTxsSinceBlockheight(address, { pending: true }))
    pending.push(...page)
  return pending
}

/**
 * Asks from the last known block itself: the answer shows whether it is still there, and a fetch
 * that broke off may have left the block half read.
 */
async function readConfirmed(
  address: string,
  known: ConfirmedTransaction[],
  explorer: Explorer,
  keep: (confirmed: ConfirmedTransaction[]) => void,
  /** So many go when the last one is on another chain, and twice as many the next time. */
  unknownBlocks = 1,
): Promise<ConfirmedTransaction[]> {
  const height = known.at(-1)?.block.height ?? 0
  let confirmed = known
  for await (const page of explorer.getTxsSinceBlockheight(address, { height })) {
    const last = confirmed.at(-1)?.block
    if (last && !(await isOnChain(last, page, explorer))) {
      const rest = dropBlocks(confirmed, unknownBlocks)
      return readConfirmed(address, rest, explorer, keep, 2 * unknownBlocks)
    }
    confirmed = append(confirmed, page)
    keep(confirmed)
  }
  return confirmed
}

/** Whole blocks: of one that is half known, the rest would never be asked for. */
function dropBlocks(confirmed: ConfirmedTransaction[], count: number): ConfirmedTransaction[] {
  const heights = [...new Set(confirmed.map(({ block }) => block.height))]
  const lowest = heights.at(-count) ?? 0
  return confirmed.filter(({ block }) => block.height < lowest)
}

/** So many blocks a server may be behind the one that answered before. */
const LONGEST_LAG = 2

/** The page was given before the question, so that it belongs to the same chain. */
async function isOnChain(
  { height, hash }: ExplorerBlock,
  page: ExplorerTransaction[],
  explorer: Explorer,
): Promise<boolean> {
  if (page.some(({ block }) => block?.hash === hash)) return true
  const block = await explorer.getBlockByHeight(height)
  if (block) return block.hash === hash
  // No branch wins by being shorter.
  return (await explorer.getLatestBlock()).height >= height - LONGEST_LAG
}

function append(
  confirmed: ConfirmedTransaction[],
  page: ExplorerTransaction[],
): ConfirmedTransaction[] {
  const last = confirmed.at(-1)?.block.height ?? 0
  const inLastBlock = confirmed.slice(
    confirmed.findLastIndex(({ block }) => block.height < last) + 1,
  )
  const ids = new Set(inLastBlock.map(({ id }) => id))
  const news = page.filter(isConfirmed).filter(({ id }) => !ids.has(id))
  // A gap behind newer transactions would never be filled.
  const heights = [last, ...news.map(({ block }) => block.height)]
  const isInOrder = heights.every((height, index) => height >= (heights[index - 1] ?? 0))
  if (!isInOrder) throw new InfrastructureError('transactions come out of order')
  return news.length === 0 ? confirmed : [...confirmed, ...news]
}

function isConfirmed(transaction: ExplorerTransaction): transaction is ConfirmedTransaction {
  return transaction.block !== undefined
}

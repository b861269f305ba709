import { cryptoFactory } from '../address/currency-codec.ts'
import type { Explorer } from '../node/explorer.ts'
import type { ExplorerBlock } from '../node/explorer-protocol.ts'
import { type AddressHistory, isStillPending, updateHistory } from './address-history.ts'
import { settleAll } from './settle-all.ts'
import { verifyHistory } from './verify-history.ts'
import {
  type Branches,
  CHANGE_BRANCH,
  GAP,
  getNewAddress,
  isUsed,
  RECEIVE_BRANCH,
  type XpubEngine,
} from './xpub-engine.ts'

/** Milliseconds until all servers behind an explorer's address know a block. */
const SPREAD_TIME = 2 * 60_000

/** What syncs that broke off had read, so that a large account is complete in the end. */
const unfinished = new Map<string, Branches>()

/** Accounts whose stored history was compared with the explorer's since the start. */
const verified = new Set<string>()

/** The account as the chain is now. `isThorough` looks for what the explorer once left out. */
export async function syncXpub(
  engine: XpubEngine,
  explorer: Explorer,
  gap = GAP,
  isThorough = false,
): Promise<XpubEngine> {
  const key = [explorer.baseUrl, engine.derivationMode, engine.xpub].join(' ')
  const latest = await explorer.getLatestBlock()
  const isUpToDate = engine.knownBlock === latest.hash && verified.has(key) && !unfinished.has(key)
  if (isUpToDate && !isThorough && (await areStillPending(engine, explorer))) return engine

  // A server that does not know a new block yet may give some of the lists.
  const knownBlock = isSpread(latest) ? latest.hash : undefined
  const [receive, change] = unfinished.get(key) ?? engine.branches
  const read: Branches = [[...receive], [...change]]
  unfinished.delete(key)
  try {
    await settleAll([
      syncBranch(RECEIVE_BRANCH, read, engine, explorer, gap),
      syncBranch(CHANGE_BRANCH, read, engine, explorer, gap),
    ])
    const isStored = engine.currentBlockHeight > 0
    if (isThorough || (isStored && !verified.has(key)))
      await settleAll(read.map(histories => verifyBranch(histories, explorer)))
    verified.add(key)
    // Asked for last, so that no transaction is in a later block.
    const { height } = await explorer.getLatestBlock()
    return withHistories({ ...engine, knownBlock }, read, height)
  } catch (error) {
    unfinished.set(key, read)
    throw error
  }
}

function isSpread({ time }: ExplorerBlock): boolean {
  return Date.now() - Date.parse(time) > SPREAD_TIME
}

/** Half of the requests of a whole sync. */
async function areStillPending({ branches }: XpubEngine, explorer: Explorer): Promise<boolean> {
  const answers = branches.flat().map(history => isStillPending(history, explorer))
  return (await settleAll(answers)).every(Boolean)
}

async function verifyBranch(histories: AddressHistory[], explorer: Explorer): Promise<void> {
  const verify = async (history: AddressHistory, index: number) => {
    histories[index] = await verifyHistory(history, explorer)
  }
  await settleAll(histories.map(verify))
}

async function withHistories(
  engine: XpubEngine,
  read: Branches,
  currentBlockHeight: number,
): Promise<XpubEngine> {
  const isUnchanged = read.every((histories, branch) => isSame(histories, engine.branches[branch]))
  const synced = { ...engine, currentBlockHeight, branches: isUnchanged ? engine.branches : read }
  const { address, index } = await getNewAddress(synced, RECEIVE_BRANCH)
  return { ...synced, freshAddress: address, freshAddressIndex: index }
}

/** Walks over blocks of addresses until one of them is all unused. */
async function syncBranch(
  branch: typeof RECEIVE_BRANCH | typeof CHANGE_BRANCH,
  branches: Branches,
  { currencyId, derivationMode, xpub }: XpubEngine,
  explorer: Explorer,
  gap: number,
): Promise<void> {
  const { getAddress } = cryptoFactory(currencyId)
  const histories = branches[branch]
  const syncAddress = async (index: number) => {
    const known = histories[index] ?? {
      address: await getAddress(derivationMode, xpub, branch, index),
      confirmed: [],
      pending: [],
    }
    const keep = (history: AddressHistory) => {
      histories[index] = history
    }
    keep(known)
    keep(await updateHistory(known, explorer, keep))
  }

  for (let first = 0; ; first += gap) {
    const indexes = Array.from({ length: gap }, (_, position) => first + position)
    await settleAll(indexes.map(syncAddress))
    if (histories.slice(first, first + gap).some(isUsed)) continue
    // After a reorganisation there may be others behind, which the account no longer reaches.
    histories.length = first + gap
    return
  }
}

function isSame(histories: AddressHistory[], others: AddressHistory[] = []): boolean {
  return (
    histories.length === others.length &&
    histories.every((history, index) => history === others[index])
  )
}

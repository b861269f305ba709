import { decodeAccountId, encodeAccountId } from '#core/accounts/account-id.ts'
import type { AccountShapeInfo, GetAccountShape } from '#core/bridge-builders/account-shape.ts'
import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { computeTokensSyncHash } from '#core/crypto-assets/tokens-sync-hash.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { SyncConfig } from '#core/model/account-bridge.ts'
import type { ChainOperation } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import { countLeftOut } from '#core/network/read-records.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'
import type { ChainModule, ChainModules } from './chain-module.ts'
import { findNewestHeight, isBehind, keepAsKnown, OPEN_BLOCKS } from './node-behind.ts'
import { arrangeHistory, attachSubOperations, updateHistory } from './reading/account-history.ts'
import {
  addMissingBalances,
  getNativeBalance,
  listKnownAssets,
  readBalances,
} from './reading/chain-balances.ts'
import { toOperations } from './reading/chain-operations.ts'
import { readStakes } from './reading/chain-stakes.ts'
import { dropRepeatedOperations, readAllPages } from './reading/history-pages.ts'
import { resolveTokens, updateTokenAccounts } from './reading/token-accounts.ts'

/**
 * What the chain knows of an account of the generic bridge. Its operations are the whole list: the
 * builders must not merge them again.
 */
export function createGenericAccountShape(modules: ChainModules): GetAccountShape {
  return (info, syncConfig) =>
    streamJob(async (emit, signal) => {
      emit(await readAccount(modules(info.currency), info, syncConfig, signal))
    })
}

async function readAccount(
  module: ChainModule,
  info: AccountShapeInfo,
  { blacklistedTokenIds }: SyncConfig,
  signal: AbortSignal,
): Promise<Partial<Account>> {
  const { api, context, family, hooks } = module
  const { recordSource = family } = hooks
  const { address, initialAccount } = info
  hooks.getChainSpecificRules?.().getAccountShape?.(address)

  const identity = identify(module, info)
  const syncHash = await computeSyncHash(module, blacklistedTokenIds).catch(error => {
    // Coins and known tokens need no list.
    log('accounts', `the list of tokens of ${info.currency.id} gives no answer`, error)
    return initialAccount?.syncHash
  })
  const oddHash = `${syncHash ?? ''} odd ${new Date().toISOString().slice(0, 10)}`
  const isHistoryValid =
    initialAccount !== undefined && [syncHash, oddHash].includes(initialAccount.syncHash)
  const fromHeight = isHistoryValid ? getFirstOpenHeight(initialAccount, module) : 0
  const firstRead =
    fromHeight > 0 && initialAccount ? findLateHeight(initialAccount, fromHeight) : 0
  // Read first: whatever happens from now on belongs to the next sync.
  const block = await api.lastBlock(context)
  if (initialAccount && isBehind(block.height, initialAccount)) return keepAsKnown(initialAccount)

  const owner = { id: identity.id, freshAddress: address }
  const subAccounts = initialAccount?.subAccounts ?? []
  const doubtful = listDoubtful(initialAccount, fromHeight)
  const leftOut = countLeftOut(recordSource)
  const holder = { freshAddress: address, subAccounts }
  const span = { fromHeight: firstRead, doubtful, height: block.height }
  const { items, found, staking, details } = await readChain(
    module,
    holder,
    span,
    initialAccount,
    signal,
  )

  const assets = [...items, ...found].map(({ asset }) => asset)
  const { findToken, isComplete } = await resolveTokens(module, {
    owner: address,
    assets,
    known: subAccounts,
    hiddenTokenIds: blacklistedTokenIds,
  })
  const named = assets.filter(findToken)
  const balances = await addMissingBalances(module, holder, found, named, block.height)
  const movements = toOperations(items, owner, recordSource)
  const adapted = hooks.adaptOperations?.(owner, movements) ?? movements
  const history = arrangeHistory(adapted, owner, findToken)
  const keptHeight = fromHeight || findUnlistedHeight(items, block.height, initialAccount)
  const operations = updateHistory(
    initialAccount?.operations ?? [],
    history.operations,
    keptHeight,
    { firstRead: Math.min(firstRead, keptHeight), isReadAnew: !isHistoryValid },
  )
  const native = getNativeBalance(balances, module)
  const updatedSubAccounts = updateTokenAccounts({
    accountId: owner.id,
    known: subAccounts,
    balances,
    operations: history.tokenOperations,
    findToken,
    hiddenTokenIds: blacklistedTokenIds,
    fromHeight: keptHeight,
    isReadAnew: !isHistoryValid,
    isAddressUsed: operations.length > 0 || native.balance.gt(0),
  })
  const isWhole =
    isComplete &&
    !items.some(({ isUnfinished }) => isUnfinished) &&
    !hasLostOld(initialAccount, operations)
  const isOdd = countLeftOut(recordSource) > leftOut || initialAccount?.syncHash === oddHash
  return {
    ...identity,
    blockHeight: block.height,
    ...native,
    operations: attachSubOperations(operations, updatedSubAccounts),
    ...(keptHeight === 0 && { operationsCount: operations.length }),
    ...(hooks.getTokenFromAsset && { subAccounts: updatedSubAccounts }),
    // Later syncs begin behind what is missing now. So the next one reads all; behind an odd record, which
    // may stay so for good, one a day does. Some families have no hash.
    syncHash: isWhole ? (isOdd ? oddHash : syncHash) : 'unfinished',
    ...staking,
    ...details,
  }
}

type HistorySpan = { fromHeight: number; doubtful: string[] }

/** History, balances and stakes, which have to fit together. */
async function readChain(
  module: ChainModule,
  holder: Pick<Account, 'freshAddress' | 'subAccounts'>,
  { height, ...span }: HistorySpan & { height: number },
  known: Account | undefined,
  signal: AbortSignal,
) {
  const readHoldings = () =>
    Promise.all([
      readBalances.force(module, holder, span.fromHeight),
      readStakes(module, holder.freshAddress, known, signal),
      readDetails(module, holder.freshAddress, known),
    ])
  const [items, holdings] = await Promise.all([
    readHistory(module, holder, span, signal),
    readHoldings(),
  ])
  // The history may tell of a block that came meanwhile, when the coins were already counted.
  const isOvertaken = items.some(({ tx }) => tx.block.height > height)
  const [found, staking, details] = isOvertaken ? await readHoldings() : holdings
  signal.throwIfAborted()
  return { items, found, staking, details }
}

/** Where a key owns several accounts, it cannot tell them apart. */
function identify(
  { currency, hooks }: ChainModule,
  { address, derivationMode, initialAccount, rest }: AccountShapeInfo,
): { id: string; xpub?: string } {
  const { accountIdFromPublicKey, addressLookup } = hooks
  const publicKey =
    rest.publicKey ??
    initialAccount?.xpub ??
    (accountIdFromPublicKey && initialAccount
      ? decodeAccountId(initialAccount.id).xpubOrAddress
      : undefined)
  const id =
    initialAccount?.id ??
    encodeAccountId({
      type: 'js',
      version: '2',
      currencyId: currency.id,
      xpubOrAddress: (accountIdFromPublicKey && publicKey) || address,
      derivationMode,
    })
  return { id, ...(publicKey && !addressLookup && { xpub: publicKey }) }
}

async function computeSyncHash(
  { currency, hooks }: ChainModule,
  hiddenTokenIds?: string[],
): Promise<string | undefined> {
  const { getTokenFromAsset, syncVersion } = hooks
  const tokensHash = getTokenFromAsset && (await computeTokensSyncHash(currency, hiddenTokenIds))
  return [tokensHash, syncVersion].filter(Boolean).join(':') || undefined
}

function getFirstOpenHeight(account: Account, { hooks }: ChainModule): number {
  const newest = findNewestHeight(account)
  if (hooks.shouldMergeOps === false || !newest) return 0
  return Math.max(0, Math.min(newest, account.blockHeight - OPEN_BLOCKS))
}

const HOUR = 3_600_000
/** Later syncs do not ask for what was this old at the last one. */
const LATEST = 12 * HOUR

/** A list may lack a part for a moment. No block is taken back so late, so it belongs into the history. */
function hasLostOld(account: Account | undefined, operations: Operation[]): boolean {
  if (!account || account.operations === operations) return false
  const listed = indexByHash(operations)
  const end = Date.now() - LATEST
  return account.operations.some(({ date, hash }) => date.getTime() < end && !listed.has(hash))
}

/**
 * Services may list something hours late, beside what they listed in time. The last sync has seen all that
 * was old by then.
 */
function findLateHeight({ operations, lastSyncDate }: Account, fromHeight: number): number {
  const newest = operations[0]?.date.getTime() ?? 0
  const complete = Math.max(newest - 3 * HOUR, lastSyncDate.getTime() - LATEST)
  const last = operations.find(one => one.blockHeight !== null && one.date.getTime() <= complete)
  return Math.min(fromHeight, last?.blockHeight ?? 0)
}

/**
 * Some services list only the last year. When all is read anew, what is older than their list stays; but
 * not what an empty list may lack because the chain took it back.
 */
function findUnlistedHeight(
  items: ChainOperation[],
  height: number,
  account: Account | undefined,
): number {
  const hasBegunAnew = !account || height < account.blockHeight
  if (hasBegunAnew) return 0
  const heights = items.map(({ tx }) => tx.block.height - 1)
  // What was open at the last sync may have left the chain since.
  const settled = (account.blockHeight || height) - OPEN_BLOCKS
  return Math.max(
    0,
    heights.reduce((oldest, one) => Math.min(oldest, one), settled),
  )
}

/** What is pending, and what has failed in a block that may not last. */
function listDoubtful(account: Account | undefined, fromHeight: number): string[] {
  const { pendingOperations = [], operations = [] } = account ?? {}
  const failed = operations.filter(
    ({ hasFailed, blockHeight }) => hasFailed && (blockHeight ?? 0) >= fromHeight,
  )
  return [...new Set([...pendingOperations, ...failed].map(({ hash }) => hash))]
}

type PageSizes = { pageSize?: Record<string, number>; maxPageSize?: number }

async function readHistory(
  module: ChainModule,
  holder: Pick<Account, 'freshAddress' | 'subAccounts'>,
  { fromHeight: minHeight, doubtful }: HistorySpan,
  signal: AbortSignal,
): Promise<ChainOperation[]> {
  const { api, context, family } = module
  const sizes = KovaConfig.getValueByKey<PageSizes>('config_generic_operation_history')
  const { pageSize = {}, maxPageSize = Number.POSITIVE_INFINITY } = sizes ?? {}
  const size = pageSize[family]
  const options = {
    minHeight,
    order: 'desc' as const,
    doubtful,
    knownAssets: listKnownAssets(module, holder),
    ...(size && { limit: Math.min(size, maxPageSize) }),
  }
  const items = await readAllPages(
    cursor =>
      api.listOperations(context, holder.freshAddress, { ...options, ...(cursor && { cursor }) }),
    signal,
  )
  return dropRepeatedOperations(items)
}

async function readDetails(
  { api, context, currency, hooks }: ChainModule,
  address: string,
  account: Account | undefined,
): Promise<Partial<Account>> {
  const [info, readiness] = await Promise.all([
    hooks.buildAccountShape && api.getAccountInfo(context, address),
    hooks.getAccountReadiness?.(currency, address),
  ])
  return { ...(info && hooks.buildAccountShape?.(account, info)), ...(readiness && { readiness }) }
}

import { decodeAccountId, encodeAccountId } from '#core/accounts/account-id.ts'
import type { AccountShapeInfo, GetAccountShape } from '#core/bridge-builders/account-shape.ts'
import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { computeTokensSyncHash } from '#core/crypto-assets/tokens-sync-hash.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { SyncConfig } from '#core/model/account-bridge.ts'
import type { ChainOperation } from '#core/model/coin-api.ts'
import type { ChainModule, ChainModules } from './chain-module.ts'
import { findNewestHeight, isBehind, keepAsKnown, OPEN_BLOCKS } from './node-behind.ts'
import { arrangeHistory, attachSubOperations, updateHistory } from './reading/account-history.ts'
import { findAwaitedOperations } from './reading/awaited-operations.ts'
import { addMissingBalances, getNativeBalance, readBalances } from './reading/chain-balances.ts'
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
  const { api, context, hooks } = module
  const { address, initialAccount } = info
  hooks.getChainSpecificRules?.().getAccountShape?.(address)

  const identity = identify(module, info)
  const syncHash = await computeSyncHash(module, blacklistedTokenIds).catch(error => {
    // Coins and known tokens need no list.
    log('accounts', `the list of tokens of ${info.currency.id} gives no answer`, error)
    return initialAccount?.syncHash
  })
  const isHistoryValid = initialAccount !== undefined && initialAccount.syncHash === syncHash
  const fromHeight = isHistoryValid ? getFirstOpenHeight(initialAccount, module) : 0
  const firstRead = Math.max(0, fromHeight - (hooks.lateBlocks ?? 0))
  // Read first: whatever happens from now on belongs to the next sync.
  const block = await api.lastBlock(context)
  if (initialAccount && isBehind(block.height, initialAccount)) return keepAsKnown(initialAccount)

  const owner = { id: identity.id, freshAddress: address }
  const subAccounts = initialAccount?.subAccounts ?? []
  const doubtful = listDoubtful(initialAccount, fromHeight)
  const holder = { freshAddress: address, subAccounts }
  const [items, found, staking, details, pendingOperations] = await Promise.all([
    readHistory(module, address, { fromHeight: firstRead, doubtful }, signal),
    readBalances.force(module, holder, firstRead),
    readStakes(module, address, initialAccount, signal),
    readDetails(module, address, initialAccount),
    findAwaitedOperations(module, initialAccount?.pendingOperations ?? []),
  ])
  signal.throwIfAborted()

  const assets = [...items, ...found].map(({ asset }) => asset)
  const { findToken, isComplete } = await resolveTokens(module, {
    owner: address,
    assets,
    known: subAccounts,
    hiddenTokenIds: blacklistedTokenIds,
  })
  const named = assets.filter(findToken)
  const balances = await addMissingBalances(module, holder, found, named, block.height)
  const movements = toOperations(items, owner)
  const adapted = hooks.adaptOperations?.(owner, movements) ?? movements
  const history = arrangeHistory(adapted, owner, findToken)
  const operations = updateHistory(
    initialAccount?.operations ?? [],
    history.operations,
    fromHeight,
    firstRead,
  )
  const native = getNativeBalance(balances, module)
  const updatedSubAccounts = updateTokenAccounts({
    accountId: owner.id,
    known: subAccounts,
    balances,
    operations: history.tokenOperations,
    findToken,
    hiddenTokenIds: blacklistedTokenIds,
    fromHeight,
    isAddressUsed: operations.length > 0 || native.balance.gt(0),
  })
  return {
    ...identity,
    blockHeight: block.height,
    ...native,
    operations: attachSubOperations(operations, updatedSubAccounts),
    ...(fromHeight === 0 && { operationsCount: operations.length }),
    ...(hooks.getTokenFromAsset && { subAccounts: updatedSubAccounts }),
    pendingOperations,
    // Later syncs begin behind a token that is missing now. Without a hash, the next one reads all.
    syncHash: isComplete ? syncHash : undefined,
    ...staking,
    ...details,
  }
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
  { api, context, family }: ChainModule,
  address: string,
  { fromHeight: minHeight, doubtful }: { fromHeight: number; doubtful: string[] },
  signal: AbortSignal,
): Promise<ChainOperation[]> {
  const sizes = KovaConfig.getValueByKey<PageSizes>('config_generic_operation_history')
  const { pageSize = {}, maxPageSize = Number.POSITIVE_INFINITY } = sizes ?? {}
  const size = pageSize[family]
  const options = {
    minHeight,
    order: 'desc' as const,
    doubtful,
    ...(size && { limit: Math.min(size, maxPageSize) }),
  }
  const items = await readAllPages(
    cursor => api.listOperations(context, address, { ...options, ...(cursor && { cursor }) }),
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

import { type Observable, Subject } from 'rxjs'
import { getTokenAccount } from '#core/accounts/token-accounts.ts'
import { delay } from '#core/async/retry.ts'
import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { log } from '#core/log/log.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { SyncConfig } from '#core/model/account-bridge.ts'
import { mergeOperations } from '#core/operations/merge-operations.ts'
import {
  type AleoAccount,
  type AleoResources,
  getUnspentRecords,
  listPrivateOperations,
  sumRecords,
} from '../account.ts'
import { readPrivateHistory } from '../history/private-history.ts'
import { CREDITS } from '../modes.ts'
import {
  listOwnedRecords,
  type OwnedRecord,
  readScanProgress,
  registerWithScanner,
} from '../node/scanner.ts'
import { findTokens, type TokenPart, updateTokens } from './private-tokens.ts'
import { dropSettled, getPrivatePart, getPublicPart, joinParts } from './two-balances.ts'

/** In percent. */
export const aleoPrivateSyncProgress = new Subject<{ accountId: string; progress: number }>()

const underWay = new Set<string>()

type Update = (latest: AleoAccount) => AleoAccount

/** Looks for the account's records, and reads what is new. One search at a time is enough. */
export const syncPrivatePart = (
  account: AleoAccount,
  { blacklistedTokenIds = [] }: SyncConfig,
): Observable<Update> =>
  streamJob<Update>(async (emit, signal) => {
    const { aleoResources: resources, id } = account
    if (!resources || underWay.has(id)) return
    underWay.add(id)
    const stop = () => void underWay.delete(id)
    signal.addEventListener('abort', stop)
    try {
      emit(await search(account, resources, blacklistedTokenIds, signal))
    } catch (error) {
      if (!signal.aborted) throw error
      log('aleo', 'the search for private coins was stopped')
    } finally {
      if (!signal.aborted) stop()
    }
  })

async function search(
  account: AleoAccount,
  resources: AleoResources,
  hiddenTokenIds: readonly string[],
  signal: AbortSignal,
): Promise<Update> {
  const { currency, id, freshAddress } = account
  const report = (progress: number) => aleoPrivateSyncProgress.next({ accountId: id, progress })
  report(0)
  const { provableId, records } = await findRecords(currency.id, resources, report, signal)
  if (!records) return latest => keepRegistration(latest, provableId)
  const tokens = await findTokens(account, records, hiddenTokenIds)

  const read = (holder: AccountLike, program: string, index: number) =>
    readPrivateHistory({
      currencyId: currency.id,
      account: { id: holder.id, freshAddress },
      viewKey: resources.viewKey,
      records: records.filter(({ program_name }) => program_name === program),
      known: new Set(listPrivateOperations(holder).map(({ hash }) => hash)),
      readRecords: getUnspentRecords(holder) ?? [],
      signal,
      onProgress: share => report(Math.floor(((index + share) * 100) / (tokens.length + 1))),
    })
  const coins = await read(account, CREDITS, 0)
  const tokenParts: TokenPart[] = []
  for (const [index, token] of tokens.entries()) {
    const history = await read(getTokenAccount(account, token), token.contractAddress, index + 1)
    tokenParts.push({ token, ...history })
  }
  report(100)

  const found: AleoResources = {
    viewKey: resources.viewKey,
    provableApi: { type: 'aleo', provableId },
    privateBalance: sumRecords(coins.unspentRecords),
    unspentPrivateRecords: coins.unspentRecords,
    lastPrivateSyncDate: new Date(),
  }
  const unspent = [coins, ...tokenParts].flatMap(({ unspentRecords }) => unspentRecords)
  return latest => {
    const part = getPrivatePart(latest)
    // The user may have taken the key away meanwhile.
    if (!part.resources) return latest
    return joinParts(getPublicPart(latest), {
      resources: found,
      operations: mergeOperations(part.operations, coins.operations),
      pendingOperations: dropSettled(part.pendingOperations, unspent),
      tokens: updateTokens(latest, tokenParts, unspent),
    })
  }
}

function keepRegistration(latest: AleoAccount, provableId: string): AleoAccount {
  const { aleoResources: resources } = latest
  const provableApi = { type: 'aleo', provableId } as const
  return resources ? { ...latest, aleoResources: { ...resources, provableApi } } : latest
}

const PAUSE = 5000

/** No records while the service still looks for them: coins would vanish, and payments count as made. */
async function findRecords(
  currencyId: string,
  { provableApi, viewKey, lastPrivateSyncDate }: AleoResources,
  report: (progress: number) => void,
  signal: AbortSignal,
): Promise<{ provableId: string; records?: OwnedRecord[] }> {
  const read = async (provableId: string) => {
    const readProgress = () => readScanProgress(currencyId, provableId)
    for (let progress = await readProgress(); progress < 100; progress = await readProgress()) {
      // Only for the first search somebody waits.
      if (lastPrivateSyncDate) return { provableId }
      report(progress)
      await delay(PAUSE, signal)
    }
    const records = await listOwnedRecords(currencyId, provableId, signal)
    return records && { provableId, records }
  }
  const known = provableApi && (await read(provableApi.provableId))
  if (known) return known
  const found = await read(await registerWithScanner(currencyId, viewKey))
  if (!found) throw new Error('aleo: the scanner does not know its own registration')
  return found
}

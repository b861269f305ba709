import { type Observable, Subject } from 'rxjs'
import { BigNumber } from '#core/amounts/big-number.ts'
import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { log } from '#core/log/log.ts'
import { mergeOperations } from '#core/operations/merge-operations.ts'
import type { AleoAccount, AleoResources } from '../account.ts'
import { readPrivateHistory } from '../history/private-history.ts'
import { listOwnedRecords, type OwnedRecord, registerWithScanner } from '../node/scanner.ts'
import { dropSettled, getPrivatePart, getPublicPart, joinParts } from './two-balances.ts'

/** In percent. */
export const aleoPrivateSyncProgress = new Subject<{ accountId: string; progress: number }>()

const underWay = new Set<string>()

type Update = (latest: AleoAccount) => AleoAccount

/** Looks for the account's records, and reads what is new. One search at a time is enough. */
export const syncPrivatePart = (account: AleoAccount): Observable<Update> =>
  streamJob<Update>(async (emit, signal) => {
    const { aleoResources: resources, id } = account
    if (!resources || underWay.has(id)) return
    underWay.add(id)
    const stop = () => void underWay.delete(id)
    signal.addEventListener('abort', stop)
    try {
      emit(await search(account, resources, signal))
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
  signal: AbortSignal,
): Promise<Update> {
  const { currency, id, freshAddress } = account
  const report = (progress: number) => aleoPrivateSyncProgress.next({ accountId: id, progress })
  report(0)
  const { provableId, records } = await findRecords(currency.id, resources, signal)
  const { operations: known } = getPrivatePart(account)
  const { operations, unspentRecords } = await readPrivateHistory({
    currencyId: currency.id,
    account: { id, freshAddress },
    viewKey: resources.viewKey,
    records,
    known: new Set(known.map(({ hash }) => hash)),
    readRecords: resources.unspentPrivateRecords ?? [],
    signal,
    onProgress: share => report(Math.floor(share * 100)),
  })
  report(100)
  const found: AleoResources = {
    viewKey: resources.viewKey,
    provableApi: { type: 'aleo', provableId },
    privateBalance: BigNumber.sum(0, ...unspentRecords.map(({ microcredits }) => microcredits)),
    unspentPrivateRecords: unspentRecords,
    lastPrivateSyncDate: new Date(),
  }
  return latest => {
    const part = getPrivatePart(latest)
    // The user may have taken the key away meanwhile.
    if (!part.resources) return latest
    const all = mergeOperations(part.operations, operations)
    return joinParts(getPublicPart(latest), {
      resources: found,
      operations: all,
      pendingOperations: dropSettled(part.pendingOperations, unspentRecords),
    })
  }
}

async function findRecords(
  currencyId: string,
  { provableApi, viewKey }: AleoResources,
  signal: AbortSignal,
): Promise<{ provableId: string; records: OwnedRecord[] }> {
  const known = provableApi?.provableId
  const records = known && (await listOwnedRecords(currencyId, known, signal))
  if (known && records) return { provableId: known, records }
  const provableId = await registerWithScanner(currencyId, viewKey)
  const found = await listOwnedRecords(currencyId, provableId, signal)
  if (!found) throw new Error('aleo: the scanner does not know its own registration')
  return { provableId, records: found }
}

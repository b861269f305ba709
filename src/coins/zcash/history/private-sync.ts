import { Observable } from 'rxjs'
import type {
  ZcashEndpoint,
  ZcashSyncedOutput,
  ZcashSyncedTransaction,
  ZcashSyncResult,
} from '#bridge-scripts/zcash-messages.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { toError } from '#core/errors/typed-error.ts'
import { OPEN_BLOCKS } from '#core/generic-bridge/node-behind.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { ZcashAccount } from '../account.ts'
import { readTransaction } from '../account-raw.ts'
import { getIndexer } from '../config.ts'
import { ZcashShieldedKeyMissing } from '../errors.ts'
import { askNative, explainNativeError, getZcashNative } from '../native/native-access.ts'
import {
  createPrivateInfo,
  EARLIEST_BIRTHDAY,
  isOwnOutput,
  listOutputs,
  pools,
  type ZcashPrivateInfo,
  type ZcashPrivateTransaction,
} from '../private-info.ts'
import { withBothSides } from './account-history.ts'

type Updater = (account: Account) => Account

/**
 * Scans the chain with the account's viewing key. What was found stays in the account, so a scan that
 * is stopped, or ends with the wallet, goes on where it was.
 */
export function syncPrivateBalance(account: ZcashAccount): Observable<Updater> {
  return new Observable<Updater>(subscriber => {
    let stop: (() => void) | undefined
    const fail = (thrown: unknown) => {
      const error = explainNativeError(thrown)
      const { name, message } = error
      subscriber.next(updateInfo(() => ({ lastSyncError: { name, message } })))
      subscriber.error(error)
    }
    const start = async () => {
      const { currency, privateInfo } = account
      if (!privateInfo?.ufvk) throw new ZcashShieldedKeyMissing()
      const endpoint = getIndexer(currency.id)
      const { ufvk, birthday, lastProcessedBlock, shieldedAddress } = privateInfo
      if (!shieldedAddress) subscriber.next(await findAddress(ufvk, endpoint))
      const startHeight =
        lastProcessedBlock === null
          ? await askNative(native => native.findBlockHeightAtDate(endpoint, dayBefore(birthday)))
          : // Others may have taken the place of the last ones.
            Math.max(0, lastProcessedBlock + 1 - OPEN_BLOCKS)
      if (subscriber.closed) return
      const startedAt = Date.now()
      const knownNullifiers = listUnspentNullifiers(privateInfo)
      stop = getZcashNative().startSync(
        { ...endpoint, ufvk, startHeight, knownNullifiers },
        {
          next: result => subscriber.next(applyResult(result, startedAt)),
          error: fail,
          complete() {
            subscriber.next(updateInfo(finishSync))
            subscriber.complete()
          },
        },
      )
    }
    start().catch(fail)
    return () => stop?.()
  })
}

/** The chain's days are those of Greenwich: in the east, the user's day begins up to 14 hours earlier. */
function dayBefore(birthday: string): string {
  const time = Math.max(Date.parse(EARLIEST_BIRTHDAY), Date.parse(birthday) - 24 * 3_600_000)
  return new Date(time).toISOString().slice(0, EARLIEST_BIRTHDAY.length)
}

/** The key may have come when there was no library to derive the address from it. */
async function findAddress(ufvk: string, { network }: ZcashEndpoint): Promise<Updater> {
  try {
    const shieldedAddress = await askNative(native => native.deriveShieldedAddress(ufvk, network))
    return updateInfo(() => ({ shieldedAddress }))
  } catch (error) {
    log('zcash', `Failed to derive shielded address: ${toError(error).message}`)
    return account => account // the balance can be read without it
  }
}

const finishSync = (): Partial<ZcashPrivateInfo> => ({
  syncState: 'complete',
  progress: 100,
  estimatedTimeRemaining: { hours: 0, minutes: 0 },
  lastSyncTimestamp: Date.now(),
  lastSyncError: null,
})

function updateInfo(change: (info: ZcashPrivateInfo) => Partial<ZcashPrivateInfo>): Updater {
  return (account: ZcashAccount) => {
    const { privateInfo = createPrivateInfo() } = account
    return { ...account, privateInfo: { ...privateInfo, ...change(privateInfo) } }
  }
}

function applyResult(result: ZcashSyncResult, startedAt: number): Updater {
  const { processedBlocks, remainingBlocks, lastProcessedBlock } = result
  const { transactions, spentKnownNullifiers = [] } = result
  const update = updateInfo(info => ({
    progress: toPercent(processedBlocks, remainingBlocks),
    estimatedTimeRemaining: estimateTime(result, Date.now() - startedAt),
    // A scan begins with blocks that are known.
    lastProcessedBlock: Math.max(lastProcessedBlock ?? 0, info.lastProcessedBlock ?? 0) || null,
    ...(transactions.length + spentKnownNullifiers.length > 0 && addTransactions(info, result)),
  }))
  // Most results only tell how far the scan is: the history stays as it is.
  if (transactions.length + spentKnownNullifiers.length === 0) return update
  return account => withBothSides(update(account), account.pendingOperations)
}

function toPercent(done: number, left: number): number {
  return done + left > 0 ? Math.floor((100 * done) / (done + left)) : 0
}

function estimateTime({ processedBlocks, remainingBlocks }: ZcashSyncResult, elapsed: number) {
  const left = processedBlocks > 0 ? (elapsed / processedBlocks) * remainingBlocks : 0
  const minutes = Math.ceil(left / 60_000)
  return { hours: Math.floor(minutes / 60), minutes: minutes % 60 }
}

function addTransactions(
  info: ZcashPrivateInfo,
  { transactions, spentKnownNullifiers = [] }: ZcashSyncResult,
): Partial<ZcashPrivateInfo> {
  const byId = new Map(info.transactions.map(transaction => [transaction.id, transaction]))
  const spentBefore = new Set(listSpentNullifiers(info))
  for (const transaction of transactions) {
    const read = readTransaction(decode(transaction))
    byId.set(transaction.id, markSpentOutputs(read, spentBefore))
  }
  const spent = new Set(spentKnownNullifiers)
  const all = [...byId.values()].map(transaction => markSpentOutputs(transaction, spent))
  return { transactions: all, ...sumPools(all) }
}

/** The wallet never needs the raw transaction again, and it is long. */
function decode({ hex: _, decryptedData, ...transaction }: ZcashSyncedTransaction) {
  if (!decryptedData) return transaction
  const { orchard_outputs, sapling_outputs, ironwood_outputs = [] } = decryptedData
  return {
    ...transaction,
    decryptedData: {
      orchard_outputs: orchard_outputs.map(decodeOutput),
      sapling_outputs: sapling_outputs.map(decodeOutput),
      ironwood_outputs: ironwood_outputs.map(decodeOutput),
    },
  }
}

const decodeOutput = ({ is_spent, ...output }: ZcashSyncedOutput) => ({
  ...output,
  ...(is_spent !== undefined && { isSpent: is_spent }),
})

/** The same object when none of its notes is among them. */
export function markSpentOutputs(
  transaction: ZcashPrivateTransaction,
  nullifiers: ReadonlySet<string>,
): ZcashPrivateTransaction {
  const isHit = ({ nullifier }: { nullifier?: string }) => !!nullifier && nullifiers.has(nullifier)
  const { decryptedData } = transaction
  if (!decryptedData || !listOutputs(transaction).some(isHit)) return transaction
  const mark = (outputs: typeof decryptedData.orchard_outputs = []) =>
    outputs.map(output => (isHit(output) ? { ...output, isSpent: true } : output))
  return {
    ...transaction,
    decryptedData: {
      sapling_outputs: mark(decryptedData.sapling_outputs),
      orchard_outputs: mark(decryptedData.orchard_outputs),
      ironwood_outputs: mark(decryptedData.ironwood_outputs),
    },
  }
}

const listUnspent = (transactions: ZcashPrivateTransaction[]) =>
  transactions.flatMap(listOutputs).filter(output => isOwnOutput(output) && !output.isSpent)

const listSpentNullifiers = ({ transactions }: ZcashPrivateInfo) =>
  transactions
    .flatMap(listOutputs)
    .flatMap(({ isSpent, nullifier }) => (isSpent && nullifier ? [nullifier] : []))

const listUnspentNullifiers = ({ transactions }: ZcashPrivateInfo) =>
  listUnspent(transactions).flatMap(({ nullifier }) => nullifier ?? [])

function sumPools(transactions: ZcashPrivateTransaction[]): Partial<ZcashPrivateInfo> {
  const unspent = listUnspent(transactions)
  const balances = pools.map(pool => {
    const amounts = unspent.filter(output => output.pool === pool).map(({ amount }) => amount)
    return [`${pool}Balance`, BigNumber.sum(0, ...amounts)]
  })
  return Object.fromEntries(balances)
}

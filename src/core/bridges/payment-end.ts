import {
  concat,
  concatMap,
  defer,
  EMPTY,
  ignoreElements,
  map,
  type Observable,
  of,
  tap,
} from 'rxjs'
import { changeHolders, flattenAccounts, listTokenAccounts } from '#core/accounts/account-parts.ts'
import {
  changePendingOperations,
  dropPendingOperation,
  isForSame,
  listAwaited,
} from '#core/accounts/pending-operations.ts'
import { isInPlaceOf, LATEST_LIST } from '#core/bridge-builders/settled-operations.ts'
import { getEnv } from '#core/env/env.ts'
import { PreviousTransactionPending } from '#core/errors/coin-errors.ts'
import { log } from '#core/log/log.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { FamilyBridge, SyncConfig } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SignOperationEvent } from '#core/model/sign-events.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'
import { keepPayments } from './late-lists.ts'

// How a pending payment ends, whatever its chain: the history has it; another transaction has its number
// or its coins; or it has been missing for hours. A service may be late, so that it does not know a payment
// says little. It only frees what the payment holds.

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE

type Update = (latest: Account) => Account

/** The `sync` of a family, which also finds out what became of payments that should be in a block. */
export function syncWithPayments(
  bridge: FamilyBridge,
  account: Account,
  config: SyncConfig,
): Observable<Update> {
  // First the clock, then the questions, then the history: so none of them is older than the clock.
  return defer(() => askForDue(bridge, account)).pipe(
    concatMap(findings =>
      concat(
        bridge.sync(account, config).pipe(
          map(
            (update): Update =>
              latest =>
                keepPayments(latest, changePendingOperations(update(latest), withoutFuture)),
          ),
        ),
        findings ? of(judge(account, findings)) : EMPTY,
      ),
    ),
  )
}

/** Each payment once. What somebody else sends stands only in the token account that pays. */
function listPayments(account: Account): Operation[] {
  const parts = listTokenAccounts(account).flatMap(({ pendingOperations }) => pendingOperations)
  const own = new Set(account.pendingOperations.map(({ hash }) => hash))
  const isOpen = ({ hash }: Operation) =>
    !own.has(hash) && !indexByHash(account.operations).has(hash)
  return [...account.pendingOperations, ...parts.filter(isOpen)]
}

type Findings = {
  /** Of the chain, in milliseconds. */
  clock: number
  /** By hash. Those that found no answer are not among them. */
  hasTrace: Map<string, boolean>
}

async function askForDue(bridge: FamilyBridge, account: Account): Promise<Findings | undefined> {
  const listDue = (clock: number) =>
    listPayments(account).filter(one => isDue(one, account, clock, !!bridge.hasTrace))
  // The computer's clock alone would free what was paid while a service stands still.
  if (listDue(Date.now()).length === 0) return undefined
  const clock = await bridge.getLatestBlockTime(account).catch(logFailure)
  if (!clock) return undefined
  const hasTrace: Findings['hasTrace'] = new Map()
  await Promise.all(
    listDue(Math.min(clock, Date.now())).map(async operation => {
      const found = await bridge.hasTrace?.(account, operation).catch(logFailure)
      if (found !== undefined || !bridge.hasTrace) hasTrace.set(operation.hash, !!found)
    }),
  )
  return { clock, hasTrace }
}

const logFailure = (error: unknown): undefined =>
  void log('sending', 'nobody tells what became of a payment', error)

/** Whether it should be in a block by now. */
function isDue(
  {
    date,
    missingSince,
    isCharged,
    validUntilHeight,
    transactionSequenceNumber: sequence,
  }: Operation,
  { blockHeight }: Account,
  now: number,
  canBeAsked: boolean,
): boolean {
  if (isCharged && Date.now() - date.getTime() < LATEST_LIST) return false
  if (missingSince || (validUntilHeight && blockHeight > validUntilHeight)) return true
  // The history alone tells its end, or its last block. What has left a history knows that no more.
  if (!canBeAsked) return !validUntilHeight && Date.now() - date.getTime() > DAY
  // Without a number, it could still happen beside a second one.
  const couldBeSecond = validUntilHeight !== undefined && !sequence
  const patience = getEnv('OPERATION_OPTIMISTIC_RETENTION') * (couldBeSecond ? 2 : 1)
  return now - date.getTime() >= patience
}

const judge =
  (before: Account, { clock, hasTrace }: Findings): Update =>
  latest => {
    // Then a node was behind, and the history is as old as before.
    if (latest.lastSyncDate.getTime() === before.lastSyncDate.getTime()) return latest
    const isLost = ({ hash, missingSince, validUntilHeight = 0 }: Operation) =>
      hasTrace.get(hash) === false &&
      !!missingSince &&
      clock - missingSince >= LATEST_LIST &&
      latest.blockHeight > validUntilHeight
    const lost = listPayments(latest).filter(isLost)
    return changePendingOperations(lost.reduce(dropPendingOperation, latest), operation => {
      const isKnown = hasTrace.get(operation.hash)
      if (isKnown === undefined || isKnown === !operation.missingSince) return operation
      const { missingSince: _, ...known } = operation
      return isKnown ? known : { ...known, missingSince: clock }
    })
  }

/** With a date in the future, it would not be due before that moment. */
function withoutFuture(operation: Operation): Operation {
  const now = Date.now()
  const wasClockAhead = operation.date.getTime() > now + MINUTE
  return wasClockAhead ? { ...operation, date: new Date(now) } : operation
}

/** For whoever pays next: what is missing holds neither its amount nor its number or coins. */
export function withoutMissing<Holder extends AccountLike>(account: Holder): Holder {
  const holdsAll = (holder: AccountLike) =>
    listAwaited(holder).length === holder.pendingOperations.length
  if (flattenAccounts([account]).every(holdsAll)) return account
  const forget = <Part extends AccountLike>(holder: Part): Part => ({
    ...holder,
    pendingOperations: listAwaited(holder),
  })
  return (account.type === 'Account' ? changeHolders(account, forget) : forget(account)) as Holder
}

/** Signs for an account with missing payments, unless one of them could then be made twice. */
export const signBesideMissing = (
  bridge: FamilyBridge,
  account: Account,
  signing: Observable<SignOperationEvent>,
): Observable<SignOperationEvent> =>
  concat(
    defer(() => refuseBesideKnown(bridge, account)).pipe(ignoreElements()),
    signing.pipe(
      tap(event => {
        if (event.type === 'signed') refuseSecond(account, event.signedOperation.operation)
      }),
    ),
  )

/** The last sync may be old: what was missing then can be known by now. */
async function refuseBesideKnown(bridge: FamilyBridge, account: Account): Promise<void> {
  const missing = listPayments(account).filter(({ missingSince }) => missingSince)
  const isKnown = await Promise.all(missing.map(one => bridge.hasTrace?.(account, one)))
  if (isKnown.some(Boolean)) throw new PreviousTransactionPending()
}

/**
 * Who repeats a missing payment takes its number or coins, so the chain makes one of the two. It could make
 * both when other coins were chosen, or the number of another missing one, which came before.
 */
function refuseSecond(account: Account, signed: Operation): void {
  const awaited = listAwaited(account)
  const rivals = listPayments(account).filter(
    one =>
      one.missingSince &&
      (one.transactionSequenceNumber || one.extra.inputs) &&
      (one.validUntilHeight ?? account.blockHeight) >= account.blockHeight &&
      isForSame(one, signed) &&
      !awaited.some(other => isInPlaceOf(other, one, account)),
  )
  const isSecond = !rivals.some(one => isInPlaceOf(signed, one, account))
  if (rivals.length > 0 && isSecond) throw new PreviousTransactionPending()
}

/**
 * The payments that an update of a sync has given up. The user may have counted them as made, unless the
 * same was paid once more. What a family drops by itself was made.
 */
export function listLostPayments(before: Account, after: Account): Operation[] {
  const isJudged = after.lastSyncDate.getTime() === before.lastSyncDate.getTime()
  const waiting = new Set(listPayments(after).map(({ hash }) => hash))
  const isGone = ({ hash }: Operation) =>
    !waiting.has(hash) && !indexByHash(after.operations).has(hash)
  const isRepeated = (operation: Operation, since: number) =>
    [...after.pendingOperations, ...after.operations].some(
      other => other.date.getTime() >= since && isForSame(operation, other),
    )
  const isReplaced = (operation: Operation) =>
    after.operations.some(
      other => isInPlaceOf(other, operation, after) && !isMeantFor(other, operation),
    )
  return listPayments(before).filter(
    operation =>
      operation.missingSince &&
      isGone(operation) &&
      (isJudged ? !isRepeated(operation, operation.missingSince) : isReplaced(operation)),
  )
}

/** The same payment with a higher fee; or one of the two is a cancellation, which goes to the sender. */
function isMeantFor(other: Operation, operation: Operation): boolean {
  const isCancellation = ({ senders, recipients }: Operation) =>
    recipients.length > 0 && recipients.every(one => senders.includes(one))
  return isForSame(operation, other) || isCancellation(other) || isCancellation(operation)
}

import { concat, concatMap, defer, EMPTY, map, type Observable, of } from 'rxjs'
import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { changePendingOperations, dropPendingOperation } from '#core/accounts/pending-operations.ts'
import { LATEST_LIST } from '#core/bridge-builders/settled-operations.ts'
import { getEnv } from '#core/env/env.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import {
  type FamilyBridge,
  SYNC_TYPE_PRIVATE,
  type SyncConfig,
} from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'
import { TIME_TO_SEND } from './sending.ts'
import { keepPayments } from './vanished-payments.ts'

// How a pending payment ends, whatever its chain: the history has it; another transaction has its number
// or its coins; or it has been missing for hours. A service may be late, so that it does not know a payment
// says little. It only frees what the payment holds.

const HOUR = 3_600_000
const DAY = 24 * HOUR

type Update = (latest: Account) => Account

/** The `sync` of a family, which also finds out what became of payments that should be in a block. */
export function syncWithPayments(
  bridge: FamilyBridge,
  account: Account,
  config: SyncConfig,
): Observable<Update> {
  // Who only searches for private coins tells nobody what became of a payment.
  const isSearch = config.syncType === SYNC_TYPE_PRIVATE
  // First the clock, then the questions, then the history: so none of them is older than the clock.
  return defer(async () => (isSearch ? undefined : askForDue(bridge, account))).pipe(
    concatMap(findings =>
      concat(
        bridge.sync(account, config).pipe(
          map(
            (update): Update =>
              latest =>
                keepPayments(latest, update(latest)),
          ),
        ),
        findings ? of(judge(account, findings)) : EMPTY,
      ),
    ),
  )
}

/** Each payment once. What somebody else sends stands only in the token account that pays. */
export function listPayments(account: Account): Operation[] {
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
  /** By hash, those that can never be made, though their last block has not come. */
  displaced: Set<string>
}

async function askForDue(bridge: FamilyBridge, account: Account): Promise<Findings | undefined> {
  const listDue = (clock: number) =>
    listPayments(account).filter(one => isDue(one, account, clock, !!bridge.hasTrace))
  const hasOdd = listPayments(account).some(({ date }) => isFarAhead(date, Date.now()))
  // The computer's clock alone would free what was paid while a service stands still.
  if (listDue(Date.now()).length === 0 && !hasOdd) return undefined
  const clock = await bridge.getLatestBlockTime(account).catch(logFailure)
  if (!clock) return undefined
  const hasTrace: Findings['hasTrace'] = new Map()
  const displaced: Findings['displaced'] = new Set()
  await Promise.all(
    listDue(Math.min(clock, Date.now())).map(async operation => {
      const found = await bridge.hasTrace?.(account, operation).catch(logFailure)
      if (found !== undefined || !bridge.hasTrace) hasTrace.set(operation.hash, !!found)
      const { hash, missingSince, validUntilHeight = 0 } = operation
      if (found !== false || !missingSince || account.blockHeight > validUntilHeight) return
      if (await bridge.isDisplaced?.(account, operation).catch(logFailure)) displaced.add(hash)
    }),
  )
  return { clock, hasTrace, displaced }
}

const logFailure = (error: unknown): undefined =>
  void log('sending', 'nobody tells what became of a payment', error)

/** Whether it should be in a block by now. */
function isDue(
  {
    date,
    missingSince,
    isCharged,
    sending,
    validUntilHeight,
    transactionSequenceNumber: sequence,
  }: Operation,
  { blockHeight }: Account,
  now: number,
  canBeAsked: boolean,
): boolean {
  if (isCharged && Date.now() - date.getTime() < LATEST_LIST) return false
  const isOver = !!validUntilHeight && blockHeight > validUntilHeight
  if (missingSince) return true
  // The history alone tells its end, or its last block. What has left a history knows that no more.
  if (!canBeAsked) return isOver || (!validUntilHeight && Date.now() - date.getTime() > DAY)
  // Without an answer, and not sent again: later payments would wait in vain for its number to be used.
  const isStale = !!sending && now - sending.since >= TIME_TO_SEND
  // A list may be late: it could have been made. Of two with one number, the chain makes only one.
  if (sequence && (isOver || isStale)) return true
  // Without a number, it could still happen beside a second one.
  const couldBeSecond = validUntilHeight !== undefined && !sequence && !isOver
  const patience = getEnv('OPERATION_OPTIMISTIC_RETENTION') * (couldBeSecond ? 2 : 1)
  return now - date.getTime() >= patience
}

const judge =
  (before: Account, { clock, hasTrace, displaced }: Findings): Update =>
  latest => {
    // Then a node was behind, and the history is as old as before.
    if (latest.lastSyncDate.getTime() === before.lastSyncDate.getTime()) return latest
    const isLost = ({ hash, missingSince, validUntilHeight = 0 }: Operation) =>
      hasTrace.get(hash) === false &&
      !!missingSince &&
      clock - missingSince >= LATEST_LIST &&
      (latest.blockHeight > validUntilHeight || displaced.has(hash))
    const lost = listPayments(latest).filter(isLost)
    return changePendingOperations(lost.reduce(dropPendingOperation, latest), operation => {
      const dated = withSoundDate(operation, clock)
      const isKnown = hasTrace.get(dated.hash)
      if (isKnown === undefined || isKnown === !dated.missingSince) return dated
      const { missingSince: _, ...known } = dated
      return isKnown ? known : { ...known, missingSince: clock }
    })
  }

/**
 * Signed while the computer's clock was ahead, it would not be due before that time. Either clock can be
 * wrong by now, or stand still: only what both contradict was.
 */
function withSoundDate(operation: Operation, clock: number): Operation {
  const { date } = operation
  const isOdd = isFarAhead(date, clock) && Math.abs(date.getTime() - Date.now()) > HOUR
  return isOdd ? { ...operation, date: new Date(clock) } : operation
}

const isFarAhead = (date: Date, clock: number): boolean => date.getTime() - clock > HOUR

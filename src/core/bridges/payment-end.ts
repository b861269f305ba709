import { concat, concatMap, defer, EMPTY, ignoreElements, map, type Observable, of } from 'rxjs'
import { changeHolders, flattenAccounts, listTokenAccounts } from '#core/accounts/account-parts.ts'
import {
  addPendingOperation,
  dropPendingOperation,
  listAwaited,
} from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { isInPlaceOf, LATEST_LIST } from '#core/bridge-builders/settled-operations.ts'
import { getEnv } from '#core/env/env.ts'
import { PreviousTransactionPending } from '#core/errors/coin-errors.ts'
import { getCost } from '#core/generic-bridge/reading/chain-balances.ts'
import { log } from '#core/log/log.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { FamilyBridge, SyncConfig } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'
import { bringsCoins } from '#core/operations/operation-parts.ts'

// How a pending payment ends, whatever its chain: the history has it; another transaction has its number
// or its coins; or it has been missing for hours. A service may be late, so that it does not know a payment
// says little. It only frees what the payment holds.

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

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
                keepPayments(latest, update(latest)),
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
    return changePending(lost.reduce(dropPendingOperation, latest), operation => {
      const isKnown = hasTrace.get(operation.hash)
      if (isKnown === undefined || isKnown === !operation.missingSince) return operation
      const { missingSince: _, ...known } = operation
      return isKnown ? known : { ...known, missingSince: clock }
    })
  }

function changePending(account: Account, change: (operation: Operation) => Operation): Account {
  const isSame = ({ pendingOperations }: AccountLike) =>
    pendingOperations.every(operation => change(operation) === operation)
  if (flattenAccounts([account]).every(isSame)) return account
  return changeHolders(account, holder => ({
    ...holder,
    pendingOperations: holder.pendingOperations.map(change),
  }))
}

/** The account after an update, with the payments that the history has lost, and no date in the future. */
function keepPayments(before: Account, after: Account): Account {
  const now = Date.now()
  // The clock was ahead when it was signed. It would not be due before that moment.
  const kept = changePending(after, operation =>
    operation.date.getTime() > now + MINUTE ? { ...operation, date: new Date(now) } : operation,
  )
  return listVanished(before, after, now).reduce(addPendingOperation, markCharged(before, kept))
}

/**
 * Where a list is late, the balance is the first to tell that payments were made. Counted twice, they would
 * block what is left.
 */
function markCharged(before: Account, after: Account): Account {
  const known = new Map(flattenAccounts([before]).map(holder => [holder.id, holder]))
  const charged = flattenAccounts([after]).flatMap(holder => {
    const { operations, spendableBalance } = known.get(holder.id) ?? {}
    if (!spendableBalance || operations?.length !== holder.operations.length) return []
    const gone = spendableBalance.minus(holder.spendableBalance)
    return gone.gt(0) ? findCharged(holder, gone) : []
  })
  return changePending(after, operation =>
    charged.includes(operation) ? { ...operation, isCharged: true } : operation,
  )
}

/** The oldest ones that have cost so much. Few cost their whole fee. */
function findCharged({ type, pendingOperations }: AccountLike, gone: BigNumber): Operation[] {
  const open = pendingOperations.filter(one => getCost(one).gt(0)).reverse()
  const isSum = (_: Operation, index: number) => {
    const payments = open.slice(0, index + 1)
    const most = BigNumber.sum(...payments.map(getCost))
    const fees = BigNumber.sum(...payments.map(({ fee }) => fee))
    return gone.lte(most) && gone.gte(type === 'Account' ? most.minus(fees) : most)
  }
  return open.slice(0, open.findIndex(isSum) + 1)
}

/** The list of a service that is late can go back by hours, also for what was in a block. */
function listVanished(before: Account, after: Account, now: number): Operation[] {
  const hasBegunAnew = after.blockHeight < before.blockHeight
  if (hasBegunAnew || after.operations === before.operations) return []
  const listed = indexByHash(after.operations)
  const firstOld = before.operations.findIndex(({ date }) => date.getTime() < now - DAY)
  const recent = firstOld < 0 ? before.operations : before.operations.slice(0, firstOld)
  const isCharged = after.balance.lte(before.balance)
  return recent
    .filter(
      operation =>
        !listed.has(operation.hash) &&
        isPayment(operation) &&
        !after.operations.some(other => isInPlaceOf(other, operation, after)),
    )
    .map(operation => toPending(operation, isCharged))
}

const isPayment = ({ type }: Operation): boolean => type !== 'NONE' && !bringsCoins(type)

const toPending = (operation: Operation, isCharged: boolean): Operation => ({
  ...operation,
  blockHeight: null,
  blockHash: null,
  ...(isCharged && { isCharged }),
  ...(operation.subOperations && {
    subOperations: operation.subOperations.map(part => toPending(part, isCharged)),
  }),
})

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

/** Fails when a missing payment is known by now: the last sync may be old. Gives nothing. */
export const refuseBesideKnown = (bridge: FamilyBridge, account: Account): Observable<never> =>
  defer(async () => {
    const missing = listPayments(account).filter(({ missingSince }) => missingSince)
    const isKnown = await Promise.all(missing.map(one => bridge.hasTrace?.(account, one)))
    if (isKnown.some(Boolean)) throw new PreviousTransactionPending()
  }).pipe(ignoreElements())

/**
 * The payments that an update of a sync has given up. The user may have counted them as made, unless the
 * same was paid once more. What a family drops by itself was made.
 */
export function listLostPayments(before: Account, after: Account): Operation[] {
  const isJudged = after.lastSyncDate.getTime() === before.lastSyncDate.getTime()
  const isReplaced = (operation: Operation) =>
    after.operations.some(
      other => isInPlaceOf(other, operation, after) && !isMeantFor(other, operation),
    )
  const waiting = new Set(listPayments(after).map(({ hash }) => hash))
  return listPayments(before).filter(
    operation =>
      operation.missingSince &&
      !waiting.has(operation.hash) &&
      !indexByHash(after.operations).has(operation.hash) &&
      (isJudged || isReplaced(operation)),
  )
}

/** The same payment with a higher fee; or one of the two is a cancellation, which goes to the sender. */
function isMeantFor(other: Operation, operation: Operation): boolean {
  const isCancellation = ({ senders, recipients }: Operation) =>
    recipients.length > 0 && recipients.every(one => senders.includes(one))
  const isSame =
    other.type === operation.type &&
    operation.recipients.every(one => other.recipients.includes(one))
  return isSame || isCancellation(other) || isCancellation(operation)
}

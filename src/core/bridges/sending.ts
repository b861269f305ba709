import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { nameRefused } from '#core/accounts/payment-notices.ts'
import { hasPlace, isForSame } from '#core/accounts/payment-pairs.ts'
import {
  addPendingOperation,
  changePendingOperations,
  dropPendingOperation,
  settlePendingOperation,
} from '#core/accounts/pending-operations.ts'
import { answerInTime, retry } from '#core/async/retry.ts'
import { MaybeSent, PreviousTransactionPending } from '#core/errors/coin-errors.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { isWithoutAnswer } from '#core/errors/without-answer.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { BroadcastRequest, FamilyBridge } from '#core/model/account-bridge.ts'
import type { Operation, Sending } from '#core/model/operation.ts'
import { UnexpectedHttpAnswer } from '#core/network/network-errors.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'

// The one road for all that is sent: what was signed is on the disk before the network hears of it. So
// nothing that was paid is forgotten, whenever the wallet ends, and nothing is paid twice.

export type PaymentBook = {
  findAccount(id: string): Account | undefined
  /** Changes the account at once. Settles when the change is on the disk, and fails when it cannot be kept. */
  write(accountId: string, change: (account: Account) => Account): Promise<void>
  /** Whether what it pays for, such as the offer of a swap, has run out by now. */
  hasRunOut?(account: Account, payment: Operation): Promise<boolean>
}

let book: PaymentBook = { findAccount: () => undefined, write: async () => undefined }

export function setPaymentBook(next: PaymentBook): void {
  book = next
}

/** A screen that was open before may not know which coins and numbers are taken by now. */
export const findLatest = <A extends Account>(account: A): A =>
  (book.findAccount(account.id) as A | undefined) ?? account

/** For what others send in the wallet's place. */
export const writePayment: PaymentBook['write'] = (...change) => book.write(...change)

/** Those that this page is sending just now: their end is awaited elsewhere. */
const underWay = new Set<string>()

export async function sendRecorded(
  bridge: FamilyBridge,
  request: BroadcastRequest,
): Promise<Operation> {
  const { account, signedOperation, broadcastConfig, alongside } = request
  const { signature, rawData } = signedOperation
  // It moves no money and will stand in no history: recorded, it would wait there for nothing.
  if (signedOperation.operation.type === 'NONE') return bridge.broadcast(request)
  const named = await bridge.nameSent(request)
  const known = findSame(account.id, named)
  const isKnown = known && !known.missingSince
  const sending: Sending = {
    since: Date.now(),
    signature,
    ...(rawData && { rawData }),
    ...(broadcastConfig && { broadcastConfig }),
  }
  const recorded = { ...named, sending }
  underWay.add(recorded.id)
  try {
    if (!isKnown) {
      await book.write(account.id, latest => {
        const next = addPendingOperation(latest, recorded)
        return alongside?.(next, recorded) ?? next
      })
    }
    const operation = await send(bridge, request, named)
    if (operation.hash !== named.hash) {
      log('sending', `${named.hash} is called ${operation.hash} by the network`)
    }
    keep(account.id, latest => settlePendingOperation(latest, recorded, operation))
    return operation
  } catch (error) {
    if (!isKnown && !isErrorNamed(error, 'MaybeSent')) {
      nameRefused(error, { accountId: account.id, operation: named })
      // The chain may refuse what was missing because it has it.
      keep(account.id, latest =>
        known ? addPendingOperation(latest, known) : dropPendingOperation(latest, recorded),
      )
    }
    throw error
  } finally {
    underWay.delete(recorded.id)
  }
}

/** The payment that may be on its way. Whoever took its error for a failure would pay twice. */
export const findUnanswered = (thrown: unknown): Operation | undefined =>
  isErrorNamed(thrown, 'MaybeSent') ? (thrown as { operation?: Operation }).operation : undefined

/**
 * The same signature can be sent twice, and is one payment. On some chains, so are two equal payments of
 * one moment: the second would be taken for sent, and never be made.
 */
function findSame(accountId: string, { hash, date }: Operation): Operation | undefined {
  const { pendingOperations = [], operations = [] } = book.findAccount(accountId) ?? {}
  const waiting = pendingOperations.find(one => one.hash === hash)
  const same = waiting ?? indexByHash(operations).get(hash)?.[0]
  const isOpen = same?.missingSince || same?.sending
  if (same && !isOpen && same.date < date) throw new PreviousTransactionPending()
  return same
}

async function send(
  bridge: FamilyBridge,
  request: BroadcastRequest,
  named: Operation,
): Promise<Operation> {
  try {
    return await broadcast(bridge, request)
  } catch (thrown) {
    const error = toError(thrown)
    const isUnanswered = isWithoutAnswer(error)
    // "Already known" is a refusal, too.
    const found = isUnanswered
      ? await answerInTime(search(bridge, request, 2), SEARCH_TIME)
      : await search(bridge, request, 0)
    if (found instanceof Object) return found
    if (!isUnanswered && found === 'unknown') throw thrown
    throw new MaybeSent(error.message, { operation: named }, { cause: error })
  }
}

async function broadcast(bridge: FamilyBridge, request: BroadcastRequest): Promise<Operation> {
  const operation = await bridge.broadcast(request)
  // A page of some server in place of a name: no history would ever have that.
  if (operation.hash && !/[<{]/.test(operation.hash)) return operation
  throw new UnexpectedHttpAnswer('The service does not name the transaction')
}

/** Milliseconds, while the user waits. The next sync goes on with the search. */
const SEARCH_TIME = 10_000

/** The network may need a moment to know it. Nothing when nobody answers. */
async function search(
  bridge: FamilyBridge,
  request: BroadcastRequest,
  maxRetry: number,
): Promise<Operation | 'unknown' | undefined> {
  const ask = async () => {
    const found = await bridge.findSent(request)
    if (!found) throw new Error('unknown')
    return found
  }
  return retry(ask, { maxRetry, interval: 500, context: 'Search for a transaction' }).catch(
    error => (isWithoutAnswer(error) ? undefined : 'unknown'),
  )
}

/** What is in memory already reaches the disk by itself, too. */
function keep(accountId: string, change: (account: Account) => Account): void {
  book.write(accountId, change).catch(error => log('sending', 'a change waits', error))
}

const SECOND = 1000
const MINUTE = 60 * SECOND

/** Milliseconds in which something signed is sent again. Later, the user may have paid in another way. */
export const TIME_TO_SEND = 10 * MINUTE
/** The same where the chain would make both: enough for one sync, and too short to pay from elsewhere. */
const SHORT_TIME_TO_SEND = 1.5 * MINUTE

/**
 * Looks for payments that were being sent when the wallet ended, or that nobody has answered, and sends
 * them once more while they are fresh. Gives those that are on their way. What becomes of the others:
 * `payment-end.ts`. Comes after a sync: the history tells what was paid elsewhere.
 */
export async function settleSending(bridge: FamilyBridge, accountId: string): Promise<Operation[]> {
  outdateFuture(accountId)
  const sent: Operation[] = []
  const stale: Operation[] = []
  const { pendingOperations = [] } = book.findAccount(accountId) ?? {}
  const open = pendingOperations.filter(({ id, sending }) => sending && !underWay.has(id))
  for (const recorded of open.sort((a, b) => getSince(a) - getSince(b))) {
    const account = book.findAccount(accountId)
    const { sending, missingSince, ...operation } = recorded
    if (!account || !sending) continue
    const { since: _, broadcastConfig, ...signed } = sending
    const request = { account, signedOperation: { operation, ...signed }, broadcastConfig }
    const isUnwanted = async () =>
      (await book.hasRunOut?.(account, recorded)) || mayBePaid(bridge, account, recorded)
    // Something else may have been paid in place of a missing one.
    const canSend =
      !missingSince &&
      isFresh(recorded) &&
      !stale.some(one => comesAfter(one, operation)) &&
      !(await isUnwanted().catch(() => true))
    const found = await findOrSend(bridge, request, canSend).catch(() => undefined)
    if (found) {
      sent.push(found)
      keep(accountId, latest => settlePendingOperation(latest, recorded, found))
    } else if (!canSend) {
      stale.push(operation)
    }
  }
  return sent
}

/** Those that an update of a sync has found in the history, while nobody had said that they were sent. */
export function listFoundPayments(before: Account, after: Account): Operation[] {
  const made = indexByHash(after.operations)
  const isWaiting = ({ id }: Operation) => after.pendingOperations.some(one => one.id === id)
  return before.pendingOperations.filter(
    one => one.sending && !underWay.has(one.id) && made.has(one.hash) && !isWaiting(one),
  )
}

/**
 * Whether the same may have been paid meanwhile, perhaps from another installation. The user may have rounded
 * the sum, and the balance may tell of it before the history does.
 */
async function mayBePaid(
  bridge: FamilyBridge,
  account: Account,
  payment: Operation,
): Promise<boolean> {
  const parts = flattenAccounts([account]).flatMap(({ pendingOperations }) => pendingOperations)
  if (parts.some(({ hash, isCharged }) => isCharged && hash === payment.hash)) return true
  const since = getSince(payment)
  const hasRepeat = (operations: Operation[], after: number) =>
    operations.some(other => other.date.getTime() > after && isForSame(payment, other))
  // Of two with numbers, the later one waits for the first.
  if (!payment.transactionSequenceNumber && hasRepeat(account.pendingOperations, since)) return true
  if (hasPlace(payment)) return hasRepeat(account.operations, since)
  // The chain would make both. So its services must have read what came later, and its clock counts.
  const clock = await bridge.getLatestBlockTime(account)
  const delay = Math.max(0, Date.now() - clock)
  return clock < since - SECOND || hasRepeat(account.operations, since - delay)
}

const getSince = ({ sending }: Operation): number => sending?.since ?? 0

/** Whether it would still be sent again. */
export const isFresh = (payment: Operation): boolean =>
  Date.now() - getSince(payment) < (hasPlace(payment) ? TIME_TO_SEND : SHORT_TIME_TO_SEND)

/** Signed while the clock was ahead, a payment would be fresh once more when that time comes. */
function outdateFuture(accountId: string): void {
  const now = Date.now()
  const outdate = (one: Operation): Operation =>
    one.sending && one.sending.since > now
      ? { ...one, sending: { ...one.sending, since: now - TIME_TO_SEND } }
      : one
  keep(accountId, latest => changePendingOperations(latest, outdate))
}

/** Without a transaction of the first one's number, those with higher ones can never happen. */
const comesAfter = (
  first: Operation,
  { transactionSequenceNumber: sequence }: Operation,
): boolean => !!first.transactionSequenceNumber && !!sequence?.gt(first.transactionSequenceNumber)

async function findOrSend(
  bridge: FamilyBridge,
  request: BroadcastRequest,
  canSend: boolean,
): Promise<Operation | undefined> {
  const found = await bridge.findSent(request)
  if (found || !canSend) return found
  // The chain takes the same bytes once. It also refuses what it has already.
  return broadcast(bridge, request).catch(() => bridge.findSent(request))
}

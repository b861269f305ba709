import {
  addPendingOperation,
  dropPendingOperation,
  isReplacedBy,
  settlePendingOperation,
} from '#core/accounts/pending-operations.ts'
import { retry } from '#core/async/retry.ts'
import { isSentWith } from '#core/bridge-builders/settled-operations.ts'
import { MaybeSent, PreviousTransactionPending } from '#core/errors/coin-errors.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { isWithoutAnswer } from '#core/errors/without-answer.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { BroadcastRequest, FamilyBridge, SettledSending } from '#core/model/account-bridge.ts'
import type { Operation, Sending } from '#core/model/operation.ts'
import { isHttpError } from '#core/network/network-errors.ts'

// The one road for all that is sent: what was signed is on the disk before the network hears of it. So
// nothing that was paid is forgotten, whenever the wallet ends, and nothing is paid twice.

export type PaymentBook = {
  findAccount(id: string): Account | undefined
  /** Changes the account at once. Settles when the change is on the disk, and fails when it cannot be kept. */
  write(accountId: string, change: (account: Account) => Account): Promise<void>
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
  const isKnown = checkWhetherKnown(account.id, named)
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
      keep(account.id, latest => dropPendingOperation(latest, recorded))
    }
    throw error
  } finally {
    underWay.delete(recorded.id)
  }
}

/**
 * The same signature can be sent twice, and is one payment. On some chains, so are two equal payments of
 * one moment: the second would be taken for sent, and never be made.
 */
function checkWhetherKnown(accountId: string, { hash, date }: Operation): boolean {
  const same = book.findAccount(accountId)?.pendingOperations.find(one => one.hash === hash)
  if (same && same.date.getTime() !== date.getTime()) throw new PreviousTransactionPending()
  return !!same
}

async function send(
  bridge: FamilyBridge,
  request: BroadcastRequest,
  named: Operation,
): Promise<Operation> {
  try {
    return await bridge.broadcast(request)
  } catch (thrown) {
    const error = toError(thrown)
    const isUnanswered = isWithoutAnswer(error)
    // "Already known" is a refusal, too.
    const found = await search(bridge, request, isUnanswered ? 2 : 0)
    if (found instanceof Object) return found
    if (!isUnanswered && found === 'unknown') throw thrown
    throw new MaybeSent(error.message, { operation: named }, { cause: error })
  }
}

/** Milliseconds, while the user waits. The next sync goes on with the search. */
const SEARCH_TIME = 5000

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
  const startedAt = performance.now()
  return retry(ask, {
    maxRetry,
    interval: 500,
    retryCondition: () => performance.now() - startedAt < SEARCH_TIME,
    context: 'Search for a transaction',
  }).catch(error => (isWithoutAnswer(error) ? undefined : 'unknown'))
}

/** What is in memory already reaches the disk by itself, too. */
function keep(accountId: string, change: (account: Account) => Account): void {
  book.write(accountId, change).catch(error => log('sending', 'a change waits', error))
}

const MINUTE = 60_000

/** Milliseconds in which something signed is sent again. Later, the user may have paid in another way. */
const TIME_TO_SEND = 10 * MINUTE

/** The end of payments that were being sent when the wallet ended, or that nobody has answered. */
export async function settleSending(
  bridge: FamilyBridge,
  accountId: string,
): Promise<SettledSending> {
  const outcome: SettledSending = { sent: [], lost: [] }
  const { pendingOperations = [] } = book.findAccount(accountId) ?? {}
  const open = pendingOperations.filter(({ id, sending }) => sending && !underWay.has(id))
  for (const recorded of open.sort((a, b) => getSince(a) - getSince(b))) {
    const account = book.findAccount(accountId)
    const { sending, ...operation } = recorded
    if (!account || !sending) continue
    const isStuck = outcome.lost.some(lost => comesAfter(lost, operation))
    const request = { account, operation, sending, isStuck }
    const end = await findEnd(bridge, request).catch(() => undefined)
    if (end === 'lost') {
      // Whoever heard that the faster payment is lost would pay again beside the first one.
      if (!replacesAnother(account, operation)) outcome.lost.push(operation)
      keep(accountId, latest => dropPendingOperation(latest, recorded))
    } else if (end) {
      outcome.sent.push(end)
      keep(accountId, latest => settlePendingOperation(latest, recorded, end))
    }
  }
  return outcome
}

/** One of the two has its number, or its coins. */
function replacesAnother(account: Account, operation: Operation): boolean {
  const { id, transactionSequenceNumber: sequence } = operation
  return (
    account.pendingOperations.some(one => one.id !== id && isReplacedBy(one, operation)) ||
    account.operations.some(one =>
      sequence ? isSentWith(one, account, sequence) : isReplacedBy(one, operation),
    )
  )
}

const getSince = ({ sending }: Operation): number => sending?.since ?? 0

/** Without a transaction of the lost one's number, those with higher ones can never happen. */
const comesAfter = (lost: Operation, { transactionSequenceNumber: sequence }: Operation): boolean =>
  !!lost.transactionSequenceNumber && !!sequence?.gt(lost.transactionSequenceNumber)

type OpenSending = {
  account: Account
  operation: Operation
  sending: Sending
  /** Another one would have to come first. */
  isStuck: boolean
}

/** Nothing while nobody can tell. */
async function findEnd(
  bridge: FamilyBridge,
  { account, operation, sending, isStuck }: OpenSending,
): Promise<Operation | 'lost' | undefined> {
  const { since, broadcastConfig, ...signed } = sending
  const request = { account, signedOperation: { operation, ...signed }, broadcastConfig }
  const found = await bridge.findSent(request)
  if (found) return found

  // The clock was ahead: it may be old, and is not sent again. All clocks are set right by moments.
  const isFromFuture = since > Date.now() + MINUTE
  if (isFromFuture && !refusals.has(operation.id)) refusals.set(operation.id, Date.now())
  const refusedAt = refusals.get(operation.id)
  if (isStuck || refusedAt || Date.now() - since > TIME_TO_SEND) {
    // A node that lags does not know what the others have in a block.
    const isLost = (await bridge.getLatestBlockTime(account)) > (refusedAt ?? since)
    return isLost ? 'lost' : undefined
  }
  try {
    // The chain takes the same bytes once.
    return await bridge.broadcast(request)
  } catch (error) {
    const known = await bridge.findSent(request)
    if (!known && isRefusal(error)) refusals.set(operation.id, Date.now())
    return known
  }
}

/** When the network has refused to take something again, perhaps because it has it, or it was given up. */
const refusals = new Map<string, number>()

/** Services also turn away who asks too often. */
const isRefusal = (error: unknown): boolean =>
  !isWithoutAnswer(error) && !(isHttpError(error) && [401, 403, 429].includes(error.status ?? 0))

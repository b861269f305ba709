import { listAwaited } from '#core/accounts/pending-operations.ts'
import { LATEST_LIST } from '#core/bridge-builders/settled-operations.ts'
import { getEnv } from '#core/env/env.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { bringsCoins } from '#core/operations/operation-parts.ts'
import type { ChainModule } from './chain-module.ts'

const HOUR = 3_600_000

/** The name of a signed transaction, if the network has it. */
export async function findHash(
  { api, context }: ChainModule,
  signed: string,
): Promise<string | undefined> {
  const { findBroadcast, hasTransaction } = api
  if (findBroadcast) return findOnService((async () => findBroadcast(context, signed))())
  if (!hasTransaction) throw new Error('The chain cannot be asked for a transaction')
  const hash = await api.hashOf(context, signed)
  const isKnown = await findOnService((async () => hasTransaction(context, hash))())
  return isKnown ? hash : undefined
}

/**
 * Whether the network knows a pending payment, by its name or, where nobody can be asked for that, by its
 * number.
 */
export async function hasTrace(
  module: ChainModule,
  account: Account,
  operation: Operation,
): Promise<boolean> {
  const { api, context } = module
  const { hasTransaction, getNextSequence } = api
  const { hash, transactionSequenceNumber: sequence } = operation
  const isKnown = async () => hasTransaction?.(context, hash)
  if (await findOnService(isKnown())) return true
  if (!sequence || !getNextSequence) return false
  const next = await getNextSequence(context, account.freshAddress)
  if (sequence.gte(String(next))) return false
  const mayBeDisplaced = operation.missingSince || isBeyondLists(operation)
  if (mayBeDisplaced && (await isDisplaced(module, account, operation))) return false
  // What was paid with its number later may still wait for a block.
  const taken = listAwaited(account).filter(one => !one.sending && one.hash !== hash)
  const since = findFirstTaker(module, operation)
  return ![...taken, ...account.operations].some(one => canHaveNumber(one, operation, since))
}

/** Whether another transaction has taken its number for good. */
export async function isDisplaced(
  { api, context }: ChainModule,
  { freshAddress }: Account,
  { hash, transactionSequenceNumber: number }: Operation,
): Promise<boolean> {
  if (!number || !api.isDisplaced) return false
  return api.isDisplaced(context, freshAddress, { hash, sequence: BigInt(number.toFixed()) })
}

/** No list is as late. If a block had the payment, it would stand there. */
const isBeyondLists = ({ date }: Operation): boolean =>
  Date.now() - date.getTime() > getEnv('OPERATION_OPTIMISTIC_RETENTION') + LATEST_LIST

/** From when on another payment without a number can have this one's. */
function findFirstTaker({ api, hooks }: ChainModule, operation: Operation): number {
  const { date, validUntilHeight, missingSince = Number.POSITIVE_INFINITY } = operation
  const paidAt = date.getTime()
  const runsOut = !!validUntilHeight || !!hooks.signatureLifetime
  // Two installations may have paid at once, and this one's clock may have been ahead.
  if (runsOut && isBeyondLists(operation)) return paidAt - HOUR
  const freeAt = paidAt + getEnv('OPERATION_OPTIMISTIC_RETENTION')
  // Where payments can wait for hours, a younger one may be from before, and confirmed late.
  const canWait = !!api.isDisplaced && Number.isFinite(missingSince)
  return canWait ? missingSince : Math.min(missingSince, freeAt)
}

/**
 * Whether another transaction explains that the payment's number is taken. Where histories name no numbers,
 * any own one can that was made after `since`.
 */
function canHaveNumber(
  { type, date, transactionSequenceNumber: sequence }: Operation,
  payment: Operation,
  since: number,
): boolean {
  if (type === 'NONE' || bringsCoins(type)) return false
  if (sequence) return sequence.eq(payment.transactionSequenceNumber ?? -1)
  return date.getTime() > since
}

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
  { api, context, hooks }: ChainModule,
  account: Account,
  operation: Operation,
): Promise<boolean> {
  const { hasTransaction, getNextSequence } = api
  const { hash, transactionSequenceNumber: sequence } = operation
  const isKnown = async () => hasTransaction?.(context, hash)
  if (await findOnService(isKnown())) return true
  if (!sequence || !getNextSequence) return false
  const next = await getNextSequence(context, account.freshAddress)
  // What was paid with its number later may still wait for a block.
  const taken = listAwaited(account).filter(one => !one.sending && one.hash !== hash)
  const others = [...taken, ...account.operations]
  const runsOut = !!operation.validUntilHeight || !!hooks.signatureLifetime
  const since = findFirstTaker(operation, runsOut)
  return sequence.lt(String(next)) && !others.some(one => canHaveNumber(one, operation, since))
}

/**
 * From when on another payment without a number can have this one's. A younger one may be from before, and
 * confirmed late. When no list is as late any more, the payment would stand there itself, unless it still
 * waits: some nodes count that, too.
 */
function findFirstTaker({ date, missingSince }: Operation, runsOut: boolean): number {
  // As long, it held its number.
  const held = getEnv('OPERATION_OPTIMISTIC_RETENTION')
  const paidAt = date.getTime()
  // Two installations may have paid at once, and this one's clock may have been ahead.
  if (runsOut && Date.now() - paidAt > held + LATEST_LIST) return paidAt - HOUR
  return missingSince ?? paidAt + held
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

import { concat, concatMap, defer, ignoreElements, type Observable } from 'rxjs'
import { changeHolders, flattenAccounts } from '#core/accounts/account-parts.ts'
import { hasPlace, isForSame, isInPlaceOf, isRepeatOf } from '#core/accounts/payment-pairs.ts'
import { listAwaited } from '#core/accounts/pending-operations.ts'
import { PreviousTransactionPending } from '#core/errors/coin-errors.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SignOperationEvent } from '#core/model/sign-events.ts'
import { listPayments } from './payment-end.ts'

// Whoever pays beside missing or unanswered payments is free to do so, but never makes one of them twice.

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

/** Signs for an account with payments that are missing or unanswered, unless one could then be made twice. */
export const signBesideMissing = (
  bridge: FamilyBridge,
  account: Account,
  signing: Observable<SignOperationEvent>,
): Observable<SignOperationEvent> =>
  concat(
    defer(() => refuseKnown(bridge, account, ({ missingSince }) => !!missingSince)).pipe(
      ignoreElements(),
    ),
    signing.pipe(
      concatMap(async event => {
        if (event.type === 'signed') {
          const { operation } = event.signedOperation
          refuseSecond(account, operation)
          await refuseRepeat(bridge, account, operation)
        }
        return event
      }),
    ),
  )

/** Of a payment that nobody has answered, and that has arrived. One with a higher fee may take its place. */
function refuseRepeat(bridge: FamilyBridge, account: Account, signed: Operation): Promise<void> {
  const isFaster = (one: Operation) => signed.fee.gt(one.fee) && isInPlaceOf(signed, one, account)
  return refuseKnown(
    bridge,
    account,
    one => !!one.sending && isRepeatOf(one, signed) && !isFaster(one),
  )
}

/** The last sync may be old: what was missing or unanswered then can be known by now. */
async function refuseKnown(
  bridge: FamilyBridge,
  account: Account,
  isMeant: (payment: Operation) => boolean,
): Promise<void> {
  const payments = listPayments(account).filter(isMeant)
  const answers = await Promise.all(payments.map(one => isKnown(bridge, account, one)))
  if (answers.some(Boolean)) throw new PreviousTransactionPending()
}

/** Some chains know a payment only by all that was signed, which stands there until somebody has answered. */
async function isKnown(
  bridge: FamilyBridge,
  account: Account,
  { sending, ...operation }: Operation,
): Promise<boolean> {
  if (await bridge.hasTrace?.(account, operation)) return true
  if (!sending) return false
  const { since: _, broadcastConfig: __, ...signed } = sending
  return !!(await bridge.findSent({ account, signedOperation: { operation, ...signed } }))
}

/**
 * Who repeats a missing payment takes its number or coins, so the chain makes one of the two. It could make
 * both when other coins were chosen, or the number of another missing one, which came before. A higher number
 * is only chosen when the chain has used the lower one.
 */
function refuseSecond(account: Account, signed: Operation): void {
  const awaited = listAwaited(account)
  const hasPassed = ({ transactionSequenceNumber: sequence }: Operation) =>
    !!sequence && !!signed.transactionSequenceNumber?.gt(sequence)
  const rivals = listPayments(account).filter(
    one =>
      one.missingSince &&
      hasPlace(one) &&
      (one.validUntilHeight ?? account.blockHeight) >= account.blockHeight &&
      !hasPassed(one) &&
      isForSame(one, signed) &&
      !awaited.some(other => isInPlaceOf(other, one, account)),
  )
  const isSecond = !rivals.some(one => isInPlaceOf(signed, one, account))
  if (rivals.length > 0 && isSecond) throw new PreviousTransactionPending()
}

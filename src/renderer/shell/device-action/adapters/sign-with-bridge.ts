import { catchError, defer, finalize, type Observable, of, switchMap } from 'rxjs'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { isRefusal } from '#core/errors/transport-status.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { SignOperationEvent } from '#core/model/sign-events.ts'
import { toReadingError } from '#core/network/network-errors.ts'
import { ConsentGatedReporter } from '#core/observability/signing-reporter.ts'
import { toWalletError } from '#device/device-actions/wallet-error.ts'
import type { TransactionSignEvent } from './transaction-sign-state.ts'

type Signature = {
  account: Account
  /** The embedded app that asks for it. */
  manifestId: string | undefined
  sign(bridge: AccountBridge): Observable<SignOperationEvent>
}

/** Never fails: every failure, also that of the account's bridge to load, is its last event. */
export function signWithBridge({
  account,
  manifestId,
  sign,
}: Signature): Observable<TransactionSignEvent> {
  return defer(() => getAccountBridge(account)).pipe(
    switchMap(bridge => (manifestId ? reportAs(manifestId, () => sign(bridge)) : sign(bridge))),
    catchError(thrown => of({ type: 'error' as const, error: toSignError(thrown) })),
  )
}

/** For as long as the stream lasts, reports of signatures name the embedded app. */
function reportAs<Event>(manifestId: string, run: () => Observable<Event>): Observable<Event> {
  return defer(() => {
    const { kovaAppContext = null } = ConsentGatedReporter.getContext()
    ConsentGatedReporter.setContext({ kovaAppContext: manifestId })
    return run().pipe(finalize(() => ConsentGatedReporter.setContext({ kovaAppContext })))
  })
}

function toSignError(thrown: unknown): Error {
  const error = toError(toWalletError(thrown))
  if (isRefusal(error)) return new UserRefusedOnDevice(undefined, {}, { cause: error })
  // The wallet's own doubts about a signature have no other name, and no service is to blame for them.
  return error.name === 'Error' ? error : toReadingError(error)
}

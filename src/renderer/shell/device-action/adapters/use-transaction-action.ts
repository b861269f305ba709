import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { type Observable, scan, tap } from 'rxjs'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import {
  DisconnectedDeviceDuringOperation,
  WrongDeviceForAccount,
} from '#core/errors/device-errors.ts'
import { log } from '#core/log/log.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { SignedOperation, SignOperationEvent } from '#core/model/sign-events.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import {
  buildSignObservabilityEvent,
  TransactionPathway,
} from '#core/observability/transaction-events.ts'
import type { AppRequest } from '#device/connect-app/app-request.ts'
import type { DeviceActionHook } from '#device/connect-app/device-action-hook.ts'
import { type ConnectAppState, connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { chooseConnectAppExec } from './choose-executor.ts'
import { useSignAttemptObservability } from './sign-attempt-observability.ts'
import { signWithBridge } from './sign-with-bridge.ts'
import {
  initialSignState,
  type TransactionSignEvent,
  type TransactionSignState,
  transactionSignReducer,
} from './transaction-sign-state.ts'
import { useJobState } from './use-job-state.ts'

type SignRequest<Transaction> = Pick<
  AppRequest,
  'appName' | 'dependencies' | 'requireLatestFirmware'
> & {
  account: AccountLike
  parentAccount?: Account | null
  /** Another one is signed anew: keep the object. */
  transaction: Transaction
  /** The embedded app that asks for the signature. */
  manifestId?: string
  manifestName?: string
}
export type SignTransactionRequest = SignRequest<TransactionCommon> & { status: TransactionStatus }
export type SignRawTransactionRequest = SignRequest<string> & { broadcast?: boolean }

export type TransactionActionState = ConnectAppState &
  TransactionSignState &
  Pick<SignTransactionRequest, 'manifestId' | 'manifestName'>

export type TransactionActionResult =
  { signedOperation: SignedOperation } | { transactionSignError: Error }

type SigningAction<Request> = DeviceActionHook<
  Request,
  TransactionActionState,
  TransactionActionResult
>

/** Opens the app of the account and has the device sign. */
export function useTransactionAction(): SigningAction<SignTransactionRequest> {
  const [action] = useState(() =>
    createSigningAction<SignTransactionRequest>((bridge, { transaction, status }, signer) =>
      bridge.signOperation({ ...signer, transaction, reviewed: status }),
    ),
  )
  return action
}

/** The same for a transaction that someone else has built. */
export function useRawTransactionAction(): SigningAction<SignRawTransactionRequest> {
  const [action] = useState(() =>
    createSigningAction<SignRawTransactionRequest>((bridge, { transaction, broadcast }, signer) =>
      bridge.signRawOperation({ ...signer, transaction, broadcast }),
    ),
  )
  return action
}

type Signer = Pick<
  Parameters<AccountBridge['signOperation']>[0],
  'account' | 'deviceId' | 'deviceModelId'
>
type Sign<Request> = (
  bridge: AccountBridge,
  request: Request,
  signer: Signer,
) => Observable<SignOperationEvent>

function createSigningAction<Request extends SignRequest<TransactionCommon | string>>(
  sign: Sign<Request>,
): SigningAction<Request> {
  const connect = connectAppAction(chooseConnectAppExec())
  return {
    useHook(device, request) {
      const { appName, dependencies, requireLatestFirmware, manifestId, manifestName } = request
      const account = getMainAccount(request.account, request.parentAccount)
      const connection = connect.useHook(device, {
        account,
        appName,
        dependencies,
        requireLatestFirmware,
      })
      const signing = useSigning(connection, account, request, sign)
      return {
        ...connection,
        ...signing,
        manifestId,
        manifestName,
        deviceStreamingProgress: getStreamingProgress(connection, signing),
      }
    },
    mapResult({ signedOperation, transactionSignError }) {
      if (signedOperation) return { signedOperation }
      return transactionSignError && { transactionSignError }
    },
  }
}

function getStreamingProgress(
  { opened }: ConnectAppState,
  { signedOperation, transactionSignError, deviceStreamingProgress }: TransactionSignState,
): number | null {
  if (signedOperation || transactionSignError) return null
  return deviceStreamingProgress || (opened ? 0 : null)
}

/** Signs once for each device, account and transaction, as soon as the right app is open. */
function useSigning<Request extends SignRequest<TransactionCommon | string>>(
  { device, opened, inWrongDeviceForAccount, error }: ConnectAppState,
  account: Account,
  request: Request,
  sign: Sign<Request>,
): TransactionSignState {
  const { manifestId, transaction } = request
  const attempts = useSignAttemptObservability(() =>
    buildSignObservabilityEvent({
      account: request.account,
      mainAccount: account,
      pathway: manifestId ? TransactionPathway.WalletApiSignAndBroadcast : TransactionPathway.Send,
      manifestId,
      transaction: typeof transaction === 'string' ? {} : transaction,
    }),
  )
  const isReady = device !== null && opened && !inWrongDeviceForAccount && !error
  const { deviceId = '', modelId } = device ?? {}
  const { id: accountId } = account
  const signature = useMemo(
    () => (isReady ? { deviceId, modelId, transaction, accountId, manifestId } : null),
    [isReady, deviceId, modelId, transaction, accountId, manifestId],
  )

  const interrupt = useEffectEvent(() => {
    const reason = inWrongDeviceForAccount ? new WrongDeviceForAccount() : error
    attempts.failInterruptedAttempt(reason ?? new DisconnectedDeviceDuringOperation())
    attempts.resetAttempt()
  })
  useEffect(() => {
    if (!signature) interrupt()
  }, [signature])

  function note({ type }: TransactionSignEvent): void {
    if (type === 'device-signature-requested') attempts.notePromptShown()
    if (type === 'signed' || type === 'error') attempts.noteSettled()
  }

  return useJobState(
    signature,
    ({ deviceId, modelId }) =>
      signWithBridge({
        account,
        manifestId,
        sign(bridge) {
          attempts.beginAttempt()
          return sign(bridge, request, { account, deviceId, deviceModelId: modelId })
        },
      }).pipe(
        tap(event => {
          log('actions-transaction-event', event.type, event)
          note(event)
        }),
        scan(transactionSignReducer, initialSignState),
      ),
    initialSignState,
  )
}

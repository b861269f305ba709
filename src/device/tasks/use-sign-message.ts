import { catchError, delay, from, type Observable, of, throwError } from 'rxjs'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { getEnv } from '#core/env/env.ts'
import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { isRefusal } from '#core/errors/transport-status.ts'
import type { Account } from '#core/model/account.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import type { AppRequest } from '../connect-app/app-request.ts'
import { connectAppWithDmk, connectMockApp } from '../connect-app/connect-app.ts'
import { type DeviceActionHook, useDeviceEvents } from '../connect-app/device-action-hook.ts'
import {
  type DeviceProgress,
  initialProgress,
  reduceDeviceEvents,
} from '../connect-app/device-progress.ts'
import { type ConnectAppState, connectAppAction } from '../connect-app/use-connect-app.ts'
import { withDevice } from '../device-access/with-device.ts'

type SignMessageRequest = Pick<AppRequest, 'appName' | 'dependencies'> & {
  account: Account
  /** As the account's family prepared it. */
  message: unknown
}
type SignMessageState = ConnectAppState & {
  /** The message while the device shows it. */
  signMessageRequested: unknown
  signature: string | null
  signMessageError: Error | null
}
type SignMessageResult = { signature: string } | { error: Error }

const connect = connectAppAction(target =>
  getEnv('MOCK') ? connectMockApp(target) : connectAppWithDmk()(target),
)

export const signMessage: DeviceActionHook<
  SignMessageRequest,
  SignMessageState,
  SignMessageResult
> = {
  useHook(device, { account, message, appName, dependencies }) {
    const connection = connect.useHook(device, { account, appName, dependencies })
    const { signature, error, isLoading } = useDeviceEvents({
      device: connection.device,
      name: 'sign-message',
      job: connect.mapResult(connection) ? `${account.id} ${JSON.stringify(message)}` : undefined,
      run: ({ deviceId }) => signOnDevice(deviceId, account, message),
      initial,
      reduce,
    })
    return {
      ...connection,
      signMessageRequested: connection.opened && isLoading ? message : null,
      signature,
      signMessageError: error,
    }
  },
  mapResult({ signature, signMessageError }) {
    if (signMessageError) return { error: signMessageError }
    return signature === null ? null : { signature }
  },
}

type Signed = { type: 'signed'; signature: string }

const initial: DeviceProgress & Pick<SignMessageState, 'signature'> = {
  ...initialProgress,
  signature: null,
}
const reduce = reduceDeviceEvents<typeof initial, Signed>(initial, {
  signed: ({ signature }) => ({ signature }),
})

const MOCK_DURATION = 200

function signOnDevice(deviceId: string, account: Account, message: unknown): Observable<Signed> {
  if (getEnv('MOCK')) {
    return of<Signed>({ type: 'signed', signature: 'mockedSignature' }).pipe(delay(MOCK_DURATION))
  }
  return withDevice(deviceId)(transport => from(signWithFamily(transport, account, message))).pipe(
    catchError(error => throwError(() => (isRefusal(error) ? new UserRefusedOnDevice() : error))),
  )
}

async function signWithFamily(
  transport: DeviceTransport,
  account: Account,
  message: unknown,
): Promise<Signed> {
  const { currency } = account
  const setup = await loadCoinModulePart(getCurrencyFamily(currency), 'loadSetup')
  if (!setup?.messageSigner) throw new Error(`Messages cannot be signed with ${currency.name}`)
  const { signature } = await setup.messageSigner.signMessage(transport, account, message)
  return { type: 'signed', signature }
}

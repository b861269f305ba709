import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { isRefusal } from '#core/errors/transport-status.ts'
import type { SignerContext } from '#core/model/device-access.ts'
import type { SignOperationEvent } from '#core/model/sign-events.ts'
import type { BitcoinAccount } from '../account.ts'
import type { BitcoinDeviceApp } from '../device-app/bitcoin-device-app.ts'
import type { SigningCallbacks } from '../device-app/payment-arguments.ts'

export type BitcoinSignerContext = SignerContext<BitcoinDeviceApp>

type Signing = {
  account: BitcoinAccount
  deviceId: string
  emit(event: SignOperationEvent): void
  signal: AbortSignal
}

export const reportSigning = (emit: Signing['emit']): SigningCallbacks => ({
  onDeviceStreaming: progress => emit({ type: 'device-streaming', ...progress }),
  onDeviceSignatureRequested: () => emit({ type: 'device-signature-requested' }),
  onDeviceSignatureGranted: () => emit({ type: 'device-signature-granted' }),
})

/** Runs one signing in the account's app, and tells how it goes on. */
export async function signOnDevice<Result>(
  signerContext: BitcoinSignerContext,
  { account, deviceId, emit, signal }: Signing,
  sign: (app: BitcoinDeviceApp, callbacks: SigningCallbacks) => Promise<Result>,
): Promise<Result> {
  const callbacks = reportSigning(emit)
  try {
    return await signerContext(deviceId, app => sign(app, callbacks), account.currency, signal)
  } catch (error) {
    throw isRefusal(error) ? new UserRefusedOnDevice(undefined, {}, { cause: error }) : error
  }
}

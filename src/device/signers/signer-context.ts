import {
  firstValueFrom,
  from,
  fromEvent,
  merge,
  mergeMap,
  NEVER,
  type Observable,
  of,
  throwError,
} from 'rxjs'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import type { DeviceTransport, SignerContext } from '#core/model/device-access.ts'
import type { DmkTransportAdapter } from '../device-access/kit-adapter.ts'
import { withDevice } from '../device-access/with-device.ts'

/** One app serves several currencies in some families, and the signer then has to know which. */
export type SignerFactory<Signer, Transport extends DeviceTransport = DeviceTransport> = (
  transport: Transport,
  currency?: CryptoCurrency,
) => Signer

/** How a family reaches its signer: device id and job in, the job's result out. */
export function createSignerContext<Signer>(
  createSigner: SignerFactory<Signer, DmkTransportAdapter>,
): SignerContext<Signer> {
  return (deviceId, job, currency, signal) => {
    const result = withDevice(deviceId)(transport => from(job(createSigner(transport, currency))))
    return firstValueFrom(merge(failureOf(signal), result))
  }
}

function failureOf(signal?: AbortSignal): Observable<never> {
  if (!signal) return NEVER
  const aborted: Observable<unknown> = signal.aborted ? of(undefined) : fromEvent(signal, 'abort')
  return aborted.pipe(mergeMap(() => throwError(() => signal.reason)))
}

/**
 * Where the device is already open, the same functions run on its transport: these two adapt what a
 * family writes once over a signer context.
 */
export function createAddressResolver<Signer, Request, Address>(
  createSigner: SignerFactory<Signer>,
  buildGetAddress: (
    context: SignerContext<Signer>,
  ) => (deviceId: string, request: Request) => Promise<Address>,
) {
  return (transport: DeviceTransport, request: Request): Promise<Address> =>
    buildGetAddress(contextOn(transport, createSigner))('', request)
}

export function createMessageSigner<Signer, Message, Signature>(
  createSigner: SignerFactory<Signer>,
  buildSignMessage: (
    context: SignerContext<Signer>,
  ) => (deviceId: string, account: Account, message: Message) => Promise<Signature>,
) {
  return (transport: DeviceTransport, account: Account, message: Message): Promise<Signature> =>
    buildSignMessage(contextOn(transport, createSigner))('', account, message)
}

function contextOn<Signer>(
  transport: DeviceTransport,
  createSigner: SignerFactory<Signer>,
): SignerContext<Signer> {
  return async (_deviceId, job, currency) => job(createSigner(transport, currency))
}

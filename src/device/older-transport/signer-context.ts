import { firstValueFrom, from } from 'rxjs'
import type { Account } from '#core/model/account.ts'
import type { DeviceTransport, SignerContext } from '#core/model/device-access.ts'
import type { DmkTransportAdapter } from './kit-adapter.ts'
import { withDevice } from './with-device.ts'

/** `transport` is one over the kit whenever the wallet itself opened it. */
export type SignerFactory<Signer, Transport extends DeviceTransport = DeviceTransport> = (
  transport: Transport,
) => Signer

/** How a family reaches its signer: device id and job in, the job's result out. */
export function createSignerContext<Signer>(
  createSigner: SignerFactory<Signer, DmkTransportAdapter>,
): SignerContext<Signer> {
  return (deviceId, job) =>
    firstValueFrom(withDevice(deviceId)(transport => from(job(createSigner(transport)))))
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
    buildGetAddress(contextOf(createSigner(transport)))('', request)
}

export function createMessageSigner<Signer, Message, Signature>(
  createSigner: SignerFactory<Signer>,
  buildSignMessage: (
    context: SignerContext<Signer>,
  ) => (deviceId: string, account: Account, message: Message) => Promise<Signature>,
) {
  return (transport: DeviceTransport, account: Account, message: Message): Promise<Signature> =>
    buildSignMessage(contextOf(createSigner(transport)))('', account, message)
}

function contextOf<Signer>(signer: Signer): SignerContext<Signer> {
  return (_deviceId, job) => job(signer)
}

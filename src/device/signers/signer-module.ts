import { TransportInterfaceNotAvailable } from '#core/errors/device-errors.ts'
import type { CoinSetup, GenericSigner, SignerModule } from '#core/model/coin-module-descriptor.ts'
import type {
  AddressFunction,
  AddressResult,
  DeviceTransport,
  SignerContext,
} from '#core/model/device-access.ts'
import { isDmkTransport } from '../device-access/kit-adapter.ts'
import type { KitSession } from '../device-actions/app-signer.ts'
import { createAddressResolver, createSignerContext, type SignerFactory } from './signer-context.ts'

type AddressSigner = Pick<GenericSigner, 'getAddress'>

/**
 * The `loadSigner` and the `loadSetup` of a family on the generic bridge, from the function that
 * builds its signer.
 */
export function createSignerModule<Signer extends AddressSigner = GenericSigner>(
  createSigner: SignerFactory<Signer, DeviceTransport & KitSession>,
): SignerModule<Signer> & Pick<CoinSetup, 'resolver'> {
  const context = createSignerContext(createSigner)
  return {
    context,
    getAddress: buildGetAddress(context),
    resolver: createAddressResolver((transport, currency) => {
      if (!isDmkTransport(transport)) throw new TransportInterfaceNotAvailable()
      return createSigner(transport, currency)
    }, buildGetAddress),
  }
}

function buildGetAddress(context: SignerContext<AddressSigner>): AddressFunction {
  return (deviceId, { path, verify, derivationMode, currency, signal }) =>
    context(
      deviceId,
      async (signer): Promise<AddressResult> => ({
        path,
        ...(await signer.getAddress(path, { verify, derivationMode })),
      }),
      currency,
      signal,
    )
}

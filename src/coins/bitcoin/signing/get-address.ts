import { derivationModeSupport } from '#core/derivation/derivation-modes.ts'
import type { AddressFunction } from '#core/model/device-access.ts'
import type { BitcoinSignerContext } from './sign-on-device.ts'

export function buildGetAddress(signerContext: BitcoinSignerContext): AddressFunction {
  return async (deviceId, { path, currency, derivationMode, verify, signal }) => {
    const { addressFormat: format } = derivationModeSupport(derivationMode, currency)
    const { bitcoinAddress: address, ...key } = await signerContext(
      deviceId,
      app => app.getWalletPublicKey(path, { verify, format }),
      currency,
      signal,
    )
    return { address, path, ...key }
  }
}

import { createSignerContext, type SignerFactory } from '#device/signers/signer-context.ts'
import type { BitcoinDeviceApp } from './bitcoin-device-app.ts'
import { createBitcoinDeviceApp } from './create-device-app.ts'

/** Where the device is already open. */
export const createBitcoinSigner: SignerFactory<BitcoinDeviceApp> = (transport, currency) =>
  createBitcoinDeviceApp({ transport, currency: currency?.id })

export const bitcoinSignerContext = createSignerContext(createBitcoinSigner)

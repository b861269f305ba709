import type { ParsedPczt } from '#bridge-scripts/zcash-messages.ts'
import type { BitcoinDeviceApp } from '#coins/bitcoin/device-app/bitcoin-device-app.ts'
import { createBitcoinDeviceApp } from '#coins/bitcoin/device-app/create-device-app.ts'
import { createSignerContext, type SignerFactory } from '#device/older-transport/signer-context.ts'
import { getFullViewingKey, getShieldedAddress } from './shielded-keys.ts'
import { signPayment, type ZcashPaymentArguments } from './sign-payment.ts'
import { signPczt } from './sign-pczt.ts'

type Signatures = Awaited<ReturnType<typeof signPczt>>

/** Its transparent keys and its messages are as in every older app of the Bitcoin family. */
export type ZcashDeviceApp = Omit<BitcoinDeviceApp, 'createPaymentTransaction'> & {
  signTransaction(payment: ZcashPaymentArguments): Promise<string>
  signPcztTransaction(transaction: ParsedPczt): Promise<Signatures>
  getFullViewingKey(path: string): Promise<string>
  getShieldedAddress(path: string, checkOnDevice: boolean): Promise<string>
}

const exclusiveOperations: (keyof ZcashDeviceApp)[] = [
  ...(['signTransaction', 'signPcztTransaction'] as const),
  ...(['getFullViewingKey', 'getShieldedAddress'] as const),
]

export const createZcashApp: SignerFactory<ZcashDeviceApp> = (transport, currency) => {
  const shared = createBitcoinDeviceApp({ transport, currency: currency?.id ?? 'zcash' })
  const app: ZcashDeviceApp = {
    ...shared,
    signTransaction: payment => signPayment(transport, payment),
    signPcztTransaction: transaction => signPczt(transport, transaction),
    getFullViewingKey: path => getFullViewingKey(transport, path),
    getShieldedAddress: (path, checkOnDevice) => getShieldedAddress(transport, path, checkOnDevice),
  }
  transport.decorateAppAPIMethods(app, exclusiveOperations, 'ZEC')
  return app
}

export const zcashSignerContext = createSignerContext(createZcashApp)

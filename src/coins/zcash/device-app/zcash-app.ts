import type { ParsedPczt } from '#bridge-scripts/zcash-messages.ts'
import type { BitcoinDeviceApp } from '#coins/bitcoin/device-app/bitcoin-device-app.ts'
import { createBitcoinDeviceApp } from '#coins/bitcoin/device-app/create-device-app.ts'
import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { isRefusal, StatusCodes, TransportStatusError } from '#core/errors/transport-status.ts'
import { createSignerContext, type SignerFactory } from '#device/signers/signer-context.ts'
import { ZcashSignerNotSupported } from '../errors.ts'
import { getAppConfig } from './app-config.ts'
import { getFullViewingKey, getShieldedAddress } from './shielded-keys.ts'
import { signPayment, type ZcashPaymentArguments } from './sign-payment.ts'
import { signPczt } from './sign-pczt.ts'

type Signatures = Awaited<ReturnType<typeof signPczt>>

/** Its transparent keys and its messages are as in every older app of the Bitcoin family. */
export type ZcashSigner = Omit<BitcoinDeviceApp, 'createPaymentTransaction'> & {
  getAppConfig(): Promise<{ version: string }>
  signTransaction(payment: ZcashPaymentArguments): Promise<string>
  signPcztTransaction(transaction: ParsedPczt): Promise<Signatures>
  getFullViewingKey(path: string): Promise<string>
  getShieldedAddress(path: string, checkOnDevice: boolean): Promise<string>
}

const exclusiveOperations: (keyof ZcashSigner)[] = [
  'getAppConfig',
  ...(['signTransaction', 'signPcztTransaction'] as const),
  ...(['getFullViewingKey', 'getShieldedAddress'] as const),
]

const createZcashApp: SignerFactory<ZcashSigner> = (transport, currency) => {
  const shared = createBitcoinDeviceApp({ transport, currency: currency?.id ?? 'zcash' })
  const app: ZcashSigner = {
    ...shared,
    getAppConfig: () => getAppConfig(transport),
    signTransaction: payment => signPayment(transport, payment),
    signPcztTransaction: transaction => signPczt(transport, transaction).catch(explainOldApp),
    getFullViewingKey: path => getFullViewingKey(transport, path).catch(explainOldApp),
    getShieldedAddress: (path, checkOnDevice) =>
      getShieldedAddress(transport, path, checkOnDevice).catch(explainOldApp),
  }
  transport.decorateAppAPIMethods(app, exclusiveOperations, 'ZEC')
  return app
}

/** Older apps only know transparent payments. */
function explainOldApp(error: unknown): never {
  const isUnknown =
    error instanceof TransportStatusError && error.statusCode === StatusCodes.INS_NOT_SUPPORTED
  throw isUnknown ? new ZcashSignerNotSupported(undefined, {}, { cause: error }) : error
}

const openApp = createSignerContext(createZcashApp)

export const zcashSignerContext: typeof openApp = async (...job) => {
  try {
    return await openApp(...job)
  } catch (error) {
    throw isRefusal(error) ? new UserRefusedOnDevice(undefined, {}, { cause: error }) : error
  }
}

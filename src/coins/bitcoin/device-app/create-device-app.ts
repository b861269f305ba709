import { bytesToHex } from '@noble/hashes/utils.js'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { UpdateYourApp } from '#core/errors/device-errors.ts'
import { trace } from '#core/log/log.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { serializeTransactionOutputs } from '../bytes/serialize-transaction.ts'
import { splitTransaction } from '../bytes/split-transaction.ts'
import type { BitcoinDeviceApp, DeviceProtocol, PublicKeyOptions } from './bitcoin-device-app.ts'
import { LegacyProtocolClient } from './legacy/legacy-protocol-client.ts'
import { signP2SHTransaction } from './legacy/sign-p2sh-transaction.ts'
import { getTrustedInput, getTrustedInputBIP143 } from './legacy/trusted-input.ts'
import { PolicyProtocolClient } from './policy/policy-protocol-client.ts'
import { mayHavePolicies, speaksPolicies } from './protocol-choice.ts'

type Options = {
  transport: DeviceTransport
  scrambleKey?: string
  /** The currency's id. */
  currency?: string
}

const exclusiveOperations: (keyof BitcoinDeviceApp)[] = [
  'getWalletXpub',
  'getWalletPublicKey',
  'signP2SHTransaction',
  'signMessage',
  'createPaymentTransaction',
  'signPsbtBuffer',
  'getTrustedInput',
]

/** Finds out by itself which protocol the open app speaks. */
export function createBitcoinDeviceApp({
  transport,
  scrambleKey = 'BTC',
  currency = 'bitcoin',
}: Options): BitcoinDeviceApp {
  let protocol = mayHavePolicies(currency)
    ? new PolicyProtocolClient(transport)
    : new LegacyProtocolClient(transport)

  async function chooseProtocol(needsPolicies = false): Promise<DeviceProtocol> {
    if (protocol instanceof PolicyProtocolClient && !(await speaksPolicies(transport)))
      protocol = new LegacyProtocolClient(transport)
    // Only the app is too old: where no version can do it, the protocol says so by itself.
    if (needsPolicies && mayHavePolicies(currency) && protocol instanceof LegacyProtocolClient) {
      const { managerAppName } = getCryptoCurrencyById(currency)
      throw new UpdateYourApp(undefined, { managerAppName })
    }
    return protocol
  }

  const app: BitcoinDeviceApp = {
    getWalletXpub: async request => (await chooseProtocol()).getWalletXpub(request),
    async getWalletPublicKey(
      path: string,
      request?: PublicKeyOptions | boolean,
      isNested?: boolean,
    ) {
      const options = readPublicKeyOptions(request, isNested)
      const isTaproot = options.format === 'bech32m'
      return (await chooseProtocol(isTaproot)).getWalletPublicKey(path, options)
    },
    signMessage: async (path, messageHex) => (await chooseProtocol()).signMessage(path, messageHex),
    async createPaymentTransaction(payment) {
      const isTaproot = payment.additionals?.includes('bech32m')
      return (await chooseProtocol(isTaproot)).createPaymentTransaction(payment)
    },
    async signPsbtBuffer(psbt, options) {
      const chosen = await chooseProtocol(true)
      if (chosen instanceof PolicyProtocolClient) return chosen.signPsbtBuffer(psbt, options)
      throw new TypeError('signPsbtBuffer is not supported with the legacy Bitcoin app')
    },
    signP2SHTransaction: request => signP2SHTransaction(transport, request),
    getTrustedInput: async (...request) => bytesToHex(await getTrustedInput(transport, ...request)),
    getTrustedInputBIP143: (...request) => bytesToHex(getTrustedInputBIP143(...request)),
    splitTransaction,
    serializeTransactionOutputs,
  }
  transport.decorateAppAPIMethods(app, exclusiveOperations, scrambleKey)
  return app
}

function readPublicKeyOptions(
  options: PublicKeyOptions | boolean = {},
  isNested = false,
): PublicKeyOptions {
  if (typeof options === 'object') return options
  const message =
    'btc.getWalletPublicKey deprecated signature used. ' +
    'Please switch to getWalletPublicKey(path, { format, verify })'
  trace({ type: 'btc', level: 'warn', message })
  return { verify: options, format: isNested ? 'p2sh' : 'legacy' }
}

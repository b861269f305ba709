import { hexToBytes } from '@noble/hashes/utils.js'
import { HDKey } from '@scure/bip32'
import { HARDENED, splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import type {
  DeviceProtocol,
  MessageSignature,
  PublicKeyOptions,
  WalletPublicKey,
  XpubRequest,
} from '../bitcoin-device-app.ts'
import type { PaymentArguments } from '../payment-arguments.ts'
import { createPaymentTransaction } from './create-payment-transaction.ts'
import { requestPublicKey } from './public-key.ts'
import { signMessage } from './sign-message.ts'

/** Spoken by older Bitcoin apps and by those of all forks. */
export class LegacyProtocolClient implements DeviceProtocol {
  private readonly transport: DeviceTransport
  /** By path: accounts of one currency have their parents in common. */
  private readonly publicKeys = new Map<string, WalletPublicKey>()

  constructor(transport: DeviceTransport) {
    this.transport = transport
  }

  async getWalletXpub({ path, xpubVersion }: XpubRequest): Promise<string> {
    const parent = await this.getPublicKey(path.split('/').slice(0, -1).join('/'))
    const { publicKey, chainCode } = await this.getPublicKey(path)
    const levels = splitDerivationPath(path)
    const key = new HDKey({
      versions: { public: xpubVersion, private: 0 },
      depth: levels.length,
      parentFingerprint: new HDKey({ publicKey: hexToBytes(parent.publicKey) }).fingerprint,
      index: ((levels.at(-1) ?? 0) | HARDENED) >>> 0,
      chainCode: hexToBytes(chainCode),
      publicKey: hexToBytes(publicKey),
    })
    return key.publicExtendedKey
  }

  async getWalletPublicKey(path: string, options: PublicKeyOptions = {}): Promise<WalletPublicKey> {
    if (options.format === 'bech32m') throw new Error('Unsupported address format bech32m')
    return requestPublicKey(this.transport, path, options)
  }

  signMessage(path: string, messageHex: string): Promise<MessageSignature> {
    return signMessage(this.transport, path, hexToBytes(messageHex))
  }

  createPaymentTransaction(payment: PaymentArguments): Promise<string> {
    return createPaymentTransaction(this.transport, payment)
  }

  private async getPublicKey(path: string): Promise<WalletPublicKey> {
    const known = this.publicKeys.get(path) ?? (await requestPublicKey(this.transport, path))
    this.publicKeys.set(path, known)
    return known
  }
}

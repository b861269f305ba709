import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { HARDENED, splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { TransportError } from '#core/errors/device-errors.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { decodeExtendedKey } from '../../address/extended-key.ts'
import type {
  DeviceProtocol,
  MessageSignature,
  PsbtSigningOptions,
  PublicKeyOptions,
  SignedPsbt,
  WalletPublicKey,
  XpubRequest,
} from '../bitcoin-device-app.ts'
import type { PaymentArguments } from '../payment-arguments.ts'
import { getAccountType } from '../psbt-signing/account-types.ts'
import { signPayment } from '../psbt-signing/sign-payment.ts'
import { signPsbtBuffer } from '../psbt-signing/sign-psbt-buffer.ts'
import { UNREGISTERED } from '../psbt-signing/sign-with-account.ts'
import { PolicyTransportClient } from './policy-transport-client.ts'
import { createSingleSigPolicy } from './single-sig-policy.ts'
import { isStandardPath } from './standard-path.ts'

/** Spoken by newer Bitcoin apps, which sign PSBTs for the account that a wallet policy names. */
export class PolicyProtocolClient implements DeviceProtocol {
  private readonly device: PolicyTransportClient

  constructor(transport: DeviceTransport) {
    this.device = new PolicyTransportClient(transport)
  }

  async getWalletXpub({ path, xpubVersion }: XpubRequest): Promise<string> {
    const xpub = await this.device.getExtendedPubkey(false, splitDerivationPath(path))
    const { version } = decodeExtendedKey(xpub)
    if (version !== xpubVersion)
      throw new Error(
        `Expected xpub version ${xpubVersion} doesn't match the xpub version from the device ${version}`,
      )
    return xpub
  }

  async getWalletPublicKey(
    path: string,
    { verify = false, format = 'legacy' }: PublicKeyOptions = {},
  ): Promise<WalletPublicKey> {
    const levels = splitDerivationPath(path)
    if (!isStandardPath(levels)) throw new Error(`non-standard path: ${path}`)
    const { template } = getAccountType(format)
    const { publicKey, chainCode } = decodeExtendedKey(
      await this.device.getExtendedPubkey(false, levels),
    )
    return {
      publicKey: secp256k1.Point.fromBytes(publicKey).toHex(false),
      bitcoinAddress: await this.getWalletAddress(levels, template, verify),
      chainCode: bytesToHex(chainCode),
    }
  }

  async signMessage(path: string, messageHex: string): Promise<MessageSignature> {
    const levels = splitDerivationPath(path)
    const answer = await this.device.signMessage(hexToBytes(messageHex), levels)
    const [first = 0, ...numbers] = base64.decode(answer)
    if (numbers.length !== 64) throw new TransportError('The reply is no signature')
    const rs = bytesToHex(Uint8Array.from(numbers))
    return { v: first - COMPRESSED_KEY, r: rs.slice(0, 64), s: rs.slice(64) }
  }

  createPaymentTransaction(payment: PaymentArguments): Promise<string> {
    return signPayment(this.device, payment)
  }

  signPsbtBuffer(psbt: Uint8Array, options: PsbtSigningOptions): Promise<SignedPsbt> {
    return signPsbtBuffer(this.device, psbt, options)
  }

  /** An account has keys of its own but no address. */
  private async getWalletAddress(
    path: number[],
    template: string,
    display: boolean,
  ): Promise<string> {
    const accountPath = path.slice(0, path.findLastIndex(level => level >= HARDENED) + 1)
    const [branch, index, ...more] = path.slice(accountPath.length)
    if (branch === undefined || index === undefined || more.length > 0) return ''
    const xpub = await this.device.getExtendedPubkey(false, accountPath)
    const masterFingerprint = await this.device.getMasterFingerprint()
    const policy = createSingleSigPolicy(template, { masterFingerprint, path: accountPath }, xpub)
    return this.device.getWalletAddress(policy, UNREGISTERED, branch, index, display)
  }
}

/** The first byte of a signature also says that the key is a compressed one. */
const COMPRESSED_KEY = 31

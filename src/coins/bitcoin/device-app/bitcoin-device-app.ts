import type { AddressFormat } from '#core/derivation/derivation-modes.ts'
import type { TransactionRecord } from '../bytes/transaction-record.ts'
import type { PaymentArguments, SigningCallbacks, SourceInput } from './payment-arguments.ts'

/**
 * The app of Bitcoin or of one of its forks, open on a device. Paths are texts such as
 * `84'/0'/0'/0/3`.
 */
export type BitcoinDeviceApp = DeviceProtocol & {
  /** The older form: whether to verify, and whether the address is one of nested segwit. */
  getWalletPublicKey(path: string, verify: boolean, isNested?: boolean): Promise<WalletPublicKey>
  /** For transactions that come from outside. Apps of the older protocol cannot sign them. */
  signPsbtBuffer(psbt: Uint8Array, options: PsbtSigningOptions): Promise<SignedPsbt>
  /** Gives one signature for each input, in hexadecimal. */
  signP2SHTransaction(request: P2shArguments): Promise<string[]>
  splitTransaction(
    transactionHex: string,
    isSegwitSupported?: boolean,
    hasExtraData?: boolean,
    additionals?: string[],
  ): TransactionRecord
  serializeTransactionOutputs(transaction: TransactionRecord): Uint8Array
  /** The device's own word for what an output is worth, in hexadecimal. */
  getTrustedInput(
    outputIndex: number,
    transaction: TransactionRecord,
    additionals?: string[],
  ): Promise<string>
  /** What stands in its place where signatures hold for one amount only. */
  getTrustedInputBIP143(
    outputIndex: number,
    transaction: TransactionRecord,
    additionals?: string[],
  ): string
}

/** What each of the two protocols can do. */
export type DeviceProtocol = {
  getWalletXpub(request: XpubRequest): Promise<string>
  getWalletPublicKey(path: string, options?: PublicKeyOptions): Promise<WalletPublicKey>
  signMessage(path: string, messageHex: string): Promise<MessageSignature>
  /** Gives the signed transaction in hexadecimal. */
  createPaymentTransaction(payment: PaymentArguments): Promise<string>
}

export type XpubRequest = {
  path: string
  /** The version number of the currency's extended keys. */
  xpubVersion: number
}

export type PublicKeyOptions = {
  /** Show the address on the device and wait until the user has compared it. */
  verify?: boolean
  /** `legacy` unless given. */
  format?: AddressFormat
}

export type WalletPublicKey = {
  /** Uncompressed, in hexadecimal. */
  publicKey: string
  bitcoinAddress: string
  /** In hexadecimal. */
  chainCode: string
}

export type MessageSignature = {
  /** Which of the keys that fit the signature is the signer's. */
  v: number
  /** 32 bytes in hexadecimal, as `s`. */
  r: string
  s: string
}

export type PsbtSigningOptions = SigningCallbacks & {
  /** Such as `84'/0'/0'`. */
  accountPath: string
  addressFormat: AddressFormat
  /** Also give the transaction, ready to be broadcast. */
  finalizePsbt?: boolean
  knownAddressDerivations?: KnownAddressDerivations
  /** By branch, the last index at which the account can have change. */
  lastPlaces: readonly number[]
}

/** The paths of the account's keys, by what `classifyScript` finds in their output scripts. */
export type KnownAddressDerivations = ReadonlyMap<string, number[]>

export type SignedPsbt = {
  /** Of the same version as the one that came. */
  psbt: Uint8Array
  /** In hexadecimal, when the PSBT was to be finalised. */
  tx?: string
}

export type P2shArguments = {
  inputs: SourceInput[]
  associatedKeysets: string[]
  outputScriptHex: string
  lockTime?: number
  sigHashType?: number
  segwit?: boolean
  transactionVersion?: number
}

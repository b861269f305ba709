import type { BigNumber } from '#core/amounts/big-number.ts'
import type {
  CryptoCurrency,
  CryptoOrTokenCurrency,
  TokenCurrency,
  Unit,
} from '#core/currencies/currency.ts'
import type { ReadPaymentRequest } from '#core/currencies/payment-request.ts'
import type { Account, AccountLike } from './account.ts'
import type {
  AccountRawHooks,
  BridgeExtensions,
  CurrencyBridge,
  FamilyBridge,
} from './account-bridge.ts'
import type { CoinApi, GenericBridgeHooks } from './coin-api.ts'
import type {
  AddressFunction,
  AddressResolver,
  DeviceTransport,
  SignerContext,
} from './device-access.ts'
import type { EnergyRentSeam } from './energy-rent.ts'
import type { Operation } from './operation.ts'
import type { SendFeatures } from './send-features.ts'
import type { ReportProgress } from './sign-events.ts'
import type {
  TransactionCommon,
  TransactionCommonRaw,
  TransactionStatus,
  TransactionStatusRaw,
} from './transaction.ts'

/** Runs at first use. A failure is forgotten, so that the next call tries again. */
export type Load<T> = () => Promise<T>

// biome-ignore lint/suspicious/noExplicitAny: the registry holds families with different transactions
type AnyTransaction = any
// biome-ignore lint/suspicious/noExplicitAny: the registry holds families with different accounts
type AnyAccount = any

export type TransactionModule<
  T extends TransactionCommon = AnyTransaction,
  Raw extends TransactionCommonRaw = AnyTransaction,
> = {
  fromTransactionRaw(raw: Raw): T
  toTransactionRaw(transaction: T): Raw
  fromTransactionStatusRaw(raw: TransactionStatusRaw): TransactionStatus
  toTransactionStatusRaw(status: TransactionStatus): TransactionStatusRaw
  /** Texts for logs. */
  formatTransaction(transaction: T, account: AnyAccount): string
  formatTransactionStatus(transaction: T, status: TransactionStatus, account: AnyAccount): string
}

/** Where the family's transactions keep their memo. What `write` puts there, `read` finds. */
export type MemoPlace = {
  /** The fields that carry it; an empty value takes the memo away. */
  write(
    value: string | null | undefined,
    type: string | null | undefined,
    transaction: TransactionCommon,
  ): object
  /** As the user would type it. */
  read(transaction: AnyTransaction): string | undefined
}

/** One row of what the device shows before it signs. Families add types that their screens draw. */
export type DeviceTransactionField =
  | { type: 'text'; label: string; value: string; valueI18nKey?: string }
  | { type: 'address'; label: string; address: string }
  | { type: 'amount'; label: string; value?: string }
  | { type: 'fees'; label: string }
  | { type: `${string}.${string}`; label: string; [detail: string]: unknown }

export type DeviceReview = (o: {
  account: AccountLike
  parentAccount?: Account | null
  transaction: AnyTransaction
  status: TransactionStatus
}) => DeviceTransactionField[] | Promise<DeviceTransactionField[]>

/** What a transaction does that somebody else has put together, as far as it can be read. */
export type RawTransactionReview = {
  /** As the chain names it, such as "SetRegularKey". */
  kind?: string
  /** Who gets how much: of the chain's coin, or in words. */
  payments: { recipient?: string; amount: BigNumber | string }[]
  fee?: BigNumber
  /** What the account loses in all. */
  spent?: BigNumber
  /** All else that it names, in the chain's own words. */
  details?: [name: string, value: string][]
  warnings?: Error[]
}
export type ReviewRawTransaction = (o: {
  account: Account
  transaction: string
}) => RawTransactionReview

export type MessageSigner = {
  prepareMessageToSign?(o: { account: Account; message: string }): MessageToSign
  signMessage(
    transport: DeviceTransport,
    account: AnyAccount,
    message: AnyTransaction,
  ): Promise<{ rsv?: { r: string; s: string; v: number }; signature: string }>
}
/** Families add what their device app needs. */
export type MessageToSign = { message: unknown; path?: string; [detail: string]: unknown }

/** How the generic bridge reaches the family's device app. */
export type SignerModule<Signer = GenericSigner> = {
  context: SignerContext<Signer>
  getAddress: AddressFunction
}
export type GenericSigner = {
  // biome-ignore lint/suspicious/noExplicitAny: some families take the options where others take `verify`
  getAddress(path: string, ...options: any[]): Promise<any>
  signTransaction(path: string, transaction: string, options?: AnyTransaction): Promise<string>
  /** For transactions that need more of the device than its key: reads it, which takes a while. */
  completeTransaction?(path: string, transaction: string, report: ReportProgress): Promise<string>
}

export type SignFlowInfos = {
  canEditFees: boolean
  hasFeesProvided: boolean
  /** The wallet's own transaction, to be laid over a new one. */
  kovaTx: AnyTransaction
}
export type WalletApiAdapter = {
  getWalletAPITransactionSignFlowInfos(o: {
    walletApiTransaction: AnyTransaction
    account: AnyAccount
  }): SignFlowInfos
  /** What was signed, in hexadecimal, where the chain takes it in another form. */
  toSignedHex?(signature: string): string
}
export type PlatformAdapter = {
  getPlatformTransactionSignFlowInfos(platformTransaction: AnyTransaction): SignFlowInfos
}

/** Text about what only this family's accounts and operations have, for logs. */
export type AccountModule = {
  formatAccountSpecifics(account: AnyAccount): string
  formatOperationSpecifics?(operation: Operation, unit?: Unit): string
}

export type MockBridge = {
  currencyBridge: CurrencyBridge
  accountBridge: FamilyBridge<AnyTransaction, AnyAccount>
}
export type MockRandom = {
  /** From 0 up to, but not including, 1. */
  next(): number
  /** A whole number from 0 to `max`. */
  nextInt(max: number): number
}
/** Gives made-up accounts what the family's accounts have. */
export type MockAccount = {
  genAccountEnhanceOperations?(account: AnyAccount, random: MockRandom): AnyAccount
  postSyncAccount?(account: AnyAccount): AnyAccount
  postScanAccount?(account: AnyAccount, o: { isEmpty: boolean }): AnyAccount
}

export type CoinSetup = {
  resolver: AddressResolver
  messageSigner?: MessageSigner
  /** A family without bridges of its own runs on the generic one. */
  accountBridge?: FamilyBridge<AnyTransaction, AnyAccount>
  currencyBridge?: CurrencyBridge
}

/** Without one, nothing guards an address against typing errors. */
export type ChecksumProblem = 'no_checksum' | 'wrong_checksum'

/**
 * All that the wallet knows of a coin family before it needs one. The descriptor itself is small:
 * code and chain libraries stay behind the loaders.
 */
export type CoinModuleDescriptor = {
  family: string
  currencyIds: string[]
  /** By configuration key, such as `config_currency_bitcoin`. */
  configDefaults?: Record<string, unknown>
  sendFeatures?: SendFeatures | ((currency: CryptoCurrency) => SendFeatures)
  /** For families that keep it elsewhere than in `memo`. */
  memo?: MemoPlace
  /** For chains whose payment links differ from those of Bitcoin. */
  readPaymentRequest?: ReadPaymentRequest
  /** From so many blocks on, an operation counts as confirmed. Missing where the user has no choice. */
  confirmations?: { min: number; def: number; max: number }
  /** Every payment may come to an address of its own; the older ones stay the account's. */
  hasNewAddresses?: boolean
  /** Why it refuses an address that looks like one of its own. */
  findChecksumProblem?(address: string): ChecksumProblem | undefined
  /** Where an account can be paid only in tokens that it has accepted. */
  mustAcceptToken?(account: Account, token: TokenCurrency): boolean
  /** What the chain's refusal means. `UsedNonceError` and `TransactionExpired` say it themselves. */
  explainSendError?(error: Error): Error | undefined
  /** Where tokens can pay fees: what paid this one. Nothing when the account does not know it. */
  findPaidFeesCurrency?(operation: Operation, account: Account): CryptoOrTokenCurrency | undefined
  /** For families whose staking a setting switches off, or that have no dialogs for it yet. */
  isStakingEnabled?(): boolean
  /** Without this device app, those of the family's other networks cannot work. */
  baseAppName?: string
  isDeviceAppOutdated?(app: { name: string; version: string }): boolean

  loadTransaction: Load<TransactionModule>
  /** For families that bring more than `loadSigner`, which otherwise takes its place. */
  loadSetup?: Load<CoinSetup>
  // biome-ignore lint/suspicious/noExplicitAny: each family has its own signer
  loadSigner?: Load<SignerModule<any> & CoinSetup>
  loadLocalApi?: Load<CoinApi>
  loadBridgeApi?: Load<GenericBridgeHooks | ((currency: CryptoCurrency) => GenericBridgeHooks)>
  loadAccount?: Load<AccountModule>
  loadAccountRawAssign?: Load<AccountRawHooks<AnyAccount>>
  loadBridgeExtensions?: Load<Partial<BridgeExtensions<AnyTransaction, AnyAccount>>>
  loadDeviceTxConfig?: Load<DeviceReview>
  /** Without it, only the device shows what a raw transaction does. */
  loadRawReview?: Load<ReviewRawTransaction>
  loadWalletApiAdapter?: Load<WalletApiAdapter>
  loadPlatformAdapter?: Load<PlatformAdapter>
  loadSponsoredApi?: Load<EnergyRentSeam | undefined>
  loadMockBridge?: Load<MockBridge>
  loadMockAccount?: Load<MockAccount>
}
